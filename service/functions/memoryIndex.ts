/*
 * Imitates a daily sync that reads past chats into memory, with its whole state in one row.
 * `start` checks whether it may run, marks the row as running and schedules the first `readNext`,
 * which adds one source and schedules the next until all are read. That row is also the brake:
 * each step looks at it first, so `endSync` stops the chain by resetting it.
 */
import { v } from 'convex/values';

import { action, backstage, query, type MutationContext } from '../backend/functions';
import { table, type Writer } from '../backend/tables';
import { isFree } from '../billing/account';
import { begin, sources } from '../chat/memories';
import { isMemoryOn } from './memory';

const DAY = 86_400_000;
const CHATS = 20;
const EACH_TAKES = 500;

type Run = { status: string; processedThreads: number; totalThreads: number; finishedAt?: number };
type Sync = { id: 'sync'; isRunning: boolean; nextAvailableAt: number | null; lastRun: Run | null };

const syncs = table<Sync>('memorySyncs');
/**
 * Stands in for the row before the first sync, and is the base that later states are built on.
 */
const IDLE: Sync = { id: 'sync', isRunning: false, nextAvailableAt: null, lastRun: null };

export const getStatus = query({}, ({ db }) => {
  const { isRunning, nextAvailableAt, lastRun } = db.get(syncs, 'sync') ?? IDLE;
  return { isRunning, nextAvailableAt, lastRun };
});

/** Reads the past chats one by one, once a day. */
export const start = action({}, ({ transact }) =>
  transact((ctx) => {
    const { isRunning, nextAvailableAt } = ctx.db.get(syncs, 'sync') ?? IDLE;
    // The first reason that holds is the one told: a free account with memory turned off hears
    // `paid`, not `disabled`.
    const reason = isFree(ctx.db, ctx.account)
      ? 'paid'
      : !isMemoryOn(ctx.db)
        ? 'disabled'
        : isRunning
          ? 'running'
          : (nextAvailableAt ?? 0) > Date.now()
            ? 'cooldown'
            : null;
    if (reason) return { started: false, reason };
    begin(ctx.db);
    // The wait for the next sync isn't set here but when the last chat is read.
    ctx.db.replace(syncs, { ...IDLE, isRunning: true, lastRun: { status: 'running', processedThreads: 0, totalThreads: CHATS } });
    ctx.after(EACH_TAKES, (later) => readNext(later, 1));
    return { started: true };
  }),
);

function readNext({ db, after }: MutationContext, processedThreads: number): void {
  // A step that was already scheduled when the sync was ended still runs, and must leave before it
  // adds a source.
  if (!db.get(syncs, 'sync')?.isRunning) return;
  db.add(sources, { title: `Older chat ${processedThreads}`, status: 'done', updatedAt: Date.now() });
  // The count includes the chat just added. It runs from 1 to 20, so step 19 schedules another and
  // step 20 finishes and starts the day's wait.
  const isOver = processedThreads === CHATS;
  db.replace(syncs, {
    id: 'sync',
    isRunning: !isOver,
    nextAvailableAt: isOver ? Date.now() + DAY : null,
    lastRun: { status: isOver ? 'done' : 'running', processedThreads, totalThreads: CHATS, ...(isOver && { finishedAt: Date.now() }) },
  });
  if (!isOver) after(EACH_TAKES, (later) => readNext(later, processedThreads + 1));
}

/** What is forgotten must not come back with the chats that are still to be read. */
export const endSync = (db: Writer) => {
  // A finished sync is left alone, so its last run and its waiting time survive. A running one
  // goes back to idle without a wait.
  if (db.get(syncs, 'sync')?.isRunning) db.replace(syncs, IDLE);
};

/** Puts the last sync where one wants to look at it. */
export const stand = backstage({ status: v.string(), nextIn: v.optional(v.number()) }, ({ db }, { status, nextIn }) =>
  db.replace(syncs, {
    ...IDLE,
    nextAvailableAt: nextIn === undefined ? null : Date.now() + nextIn,
    lastRun: { status, processedThreads: 7, totalThreads: CHATS, finishedAt: Date.now() - DAY / 4 },
  }),
);
