import { ConvexError } from 'convex/values';

const HOUR = 3600_000;

/** The computers that every account here has linked. */
export const COMPUTERS = [
  { id: 'studio', name: 'Studio Mac', platform: 'macos', linkedAt: Date.now() - 900 * HOUR, online: true, providers: [], dovraEnabled: true, dovraAvailable: true, dovraRunning: true },
  { id: 'travel', name: 'Travel laptop', platform: 'windows', linkedAt: Date.now() - 200 * HOUR, online: false, seenAt: Date.now() - 26 * HOUR },
];

/** The one that the service keeps itself. An account has it once it has asked for it. */
export const CLOUD = { id: 'cloud', name: 'Cloud computer', platform: 'linux', cloud: true, online: true };

export function computerOf(deviceId: string) {
  const computer = [...COMPUTERS, CLOUD].find(({ id }) => id === deviceId);
  if (!computer) throw new ConvexError('That computer isn’t linked to your account.');
  return computer;
}
