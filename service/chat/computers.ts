import { ConvexError } from 'convex/values';

import type { MutationContext } from '../backend/functions';
import { table, type Reader, type Writer } from '../backend/tables';

const HOUR = 3600_000;

/** A computer as the app gets it. */
export type Computer = {
  id: string;
  name: string;
  platform: string;
  linkedAt: number;
  online: boolean;
  seenAt?: number;
  cloud?: true;
  /** The plans that its own tools are signed in to. */
  providers?: { id: string; state: string; plan?: string; models: string[]; agentOnly?: boolean }[];
  dovraEnabled?: boolean;
  dovraAvailable?: boolean;
  dovraRunning?: boolean;
};

/** The one that scripted replies work on, whether or not it is still linked. */
export const STUDIO: Computer = {
  id: 'studio',
  name: 'Studio Mac',
  platform: 'macos',
  linkedAt: Date.now() - 900 * HOUR,
  online: true,
  providers: [
    { id: 'heron', state: 'ready', plan: 'Plus', models: ['wade-3', 'wade-3-swift'] },
    { id: 'moss', state: 'ready', plan: 'Studio', models: ['fern-large'], agentOnly: true },
    { id: 'tarn', state: 'signed-out', models: [] },
    { id: 'cafe', state: 'signed-out', plan: 'Team', models: ['creme'] },
  ],
  dovraEnabled: true,
  dovraAvailable: true,
  dovraRunning: true,
};

/** What every account begins with. */
const FIRST: readonly Computer[] = [
  STUDIO,
  { id: 'travel', name: 'Travel laptop', platform: 'windows', linkedAt: Date.now() - 200 * HOUR, online: false, seenAt: Date.now() - 26 * HOUR },
];

/** Only what has changed is kept: null for one that was unlinked. */
export const computerChanges = table<{ id: string; computer: Computer | null }>('computers');

type CloudState = 'asleep' | 'waking' | 'awake' | 'pausing';

/** The computer that the service keeps itself. An account has it once it has asked for it. */
export const cloudComputers = table<{ id: 'cloud'; linkedAt: number; state: CloudState; started: boolean }>('cloudComputers');

/** Those that are linked, and then the one in the cloud. It is always there: it wakes when it is used. */
export function computersOf(db: Reader): Computer[] {
  const changed = new Map(db.find(computerChanges).map(({ id, computer }) => [id, computer]));
  const first = FIRST.map((computer) => (changed.has(computer.id) ? changed.get(computer.id) : computer));
  const later = [...changed.values()].filter((computer) => !FIRST.some(({ id }) => id === computer?.id));
  const cloud = db.find(cloudComputers).map(({ id, linkedAt }): Computer => ({ id, name: 'Cloud computer', platform: 'linux', linkedAt, cloud: true, online: true }));
  return [...first, ...later, ...cloud].filter((computer) => computer !== null && computer !== undefined);
}

export function computerOf(db: Reader, deviceId: string): Computer {
  const computer = computersOf(db).find(({ id }) => id === deviceId);
  if (!computer) throw new ConvexError('That computer isn’t linked to your account.');
  return computer;
}

/** Only for linked ones: the one in the cloud has neither a name of its own nor a link. */
function linkedOf(db: Reader, deviceId: string): Computer {
  const computer = computerOf(db, deviceId);
  if (computer.cloud) throw new ConvexError('The cloud computer stays as it is.');
  return computer;
}

export const linkComputer = (db: Writer, computer: Computer): void => db.replace(computerChanges, { id: computer.id, computer });

export const changeComputer = (db: Writer, deviceId: string, fields: Partial<Computer>): void =>
  linkComputer(db, { ...linkedOf(db, deviceId), ...fields });

export const unlinkComputer = (db: Writer, deviceId: string): void =>
  db.replace(computerChanges, { id: linkedOf(db, deviceId).id, computer: null });

const WAKES = 3000;
const RESTS_AFTER = 120_000;
const FALLS_ASLEEP = 4000;

/** Has the cloud computer start, and go to sleep again once it has been left alone. */
export function wakeCloud(ctx: MutationContext): void {
  if (ctx.db.get(cloudComputers, 'cloud')?.state !== 'asleep') return;
  const become = (state: CloudState, before: CloudState, next?: (later: MutationContext) => void) => (later: MutationContext) => {
    if (later.db.get(cloudComputers, 'cloud')?.state !== before) return;
    later.db.change(cloudComputers, 'cloud', { state, started: true });
    next?.(later);
  };
  const sleep = become('asleep', 'pausing');
  const pause = become('pausing', 'awake', (later) => later.after(FALLS_ASLEEP, sleep));
  const run = become('awake', 'waking', (later) => later.after(RESTS_AFTER, pause));
  become('waking', 'asleep', (later) => later.after(WAKES, run))(ctx);
}
