import { record, recordIn, text } from '@/foundation/readers';

/** What the page of a player tells the app. */
export const PLAYER_SAYS = {
  ready: 'korvu:player-ready',
  failed: 'korvu:player-failed',
  time: 'korvu:player-time',
  size: 'korvu:player-size',
  open: 'korvu:player-open',
} as const;

type PlayerMessage =
  | { type: 'ready' | 'failed' }
  | { type: 'time'; seconds: number }
  | { type: 'size'; width: number; height: number }
  | { type: 'open'; url: string };

const isFinite = (value: unknown): value is number => Number.isFinite(value);

/** Reads a message of the page. Anything else that runs in it may post some too, so nothing is believed unchecked. */
export function readPlayerMessage(message: string): PlayerMessage | null {
  const { type, data } = recordIn(message) ?? {};
  switch (type) {
    case PLAYER_SAYS.ready:
      return { type: 'ready' };
    case PLAYER_SAYS.failed:
      return { type: 'failed' };
    case PLAYER_SAYS.time:
      return isFinite(data) && data >= 0 ? { type: 'time', seconds: data } : null;
    case PLAYER_SAYS.open: {
      const url = text(data);
      return url && /^https?:\/\//i.test(url) ? { type: 'open', url } : null;
    }
    case PLAYER_SAYS.size: {
      const { width, height } = record(data) ?? {};
      return isFinite(width) && isFinite(height) && width > 0 && height > 0 ? { type: 'size', width, height } : null;
    }
    default:
      return null;
  }
}
