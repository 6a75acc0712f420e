import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';

const VISUALS = 40;

/** What visuals have stored, by visual. Their frames come and go while a thread is read, and two may show the same one. */
const stored = new Map<string, string>();
forgetOnSignOut('what visuals have stored', () => stored.clear());

export const keptStorage = (id: string) => stored.get(id);

export function keepStorage(id: string, kept: string): void {
  stored.delete(id);
  stored.set(id, kept);
  dropOldest(stored, VISUALS);
}
