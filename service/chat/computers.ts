import { ConvexError } from 'convex/values';

const HOUR = 3600_000;

/** The computers that every account here has linked. */
export const COMPUTERS = [
  { id: 'studio', name: 'Studio Mac', platform: 'macos', linkedAt: Date.now() - 900 * HOUR, online: true, providers: [] },
  { id: 'travel', name: 'Travel laptop', platform: 'windows', linkedAt: Date.now() - 200 * HOUR, online: false, seenAt: Date.now() - 26 * HOUR },
];

export function computerOf(deviceId: string) {
  const computer = COMPUTERS.find(({ id }) => id === deviceId);
  if (!computer) throw new ConvexError('That computer isn’t linked to your account.');
  return computer;
}
