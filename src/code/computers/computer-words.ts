import { counted } from '@/foundation/counted';
import { formatDay } from '@/foundation/time-words';

import type { Computer } from './computer';

const PLATFORMS: Readonly<Record<Computer['platform'], string>> = {
  windows: 'Windows',
  macos: 'macOS',
  linux: 'Linux',
};

export const platformName = (platform: Computer['platform']) => PLATFORMS[platform];

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** How long ago something was, within a sentence. */
export function formatAgo(past: number, now = Date.now()): string {
  const age = now - past;
  if (age < MINUTE) return 'just now';
  if (age < HOUR) return `${counted(Math.floor(age / MINUTE), 'minute')} ago`;
  if (age < DAY) return `${counted(Math.floor(age / HOUR), 'hour')} ago`;
  if (age < 30 * DAY) return `${counted(Math.floor(age / DAY), 'day')} ago`;
  return `on ${formatDay(past)}`;
}

export function computerStatus({ online, seenAt }: Computer, now?: number): string {
  if (online) return 'Online';
  return seenAt === undefined ? 'Never connected' : `Last seen ${formatAgo(seenAt, now)}`;
}

export const computerLine = (computer: Computer, now?: number) =>
  `${platformName(computer.platform)} · ${computerStatus(computer, now)}`;
