/*
 * Holds an account's prizes as one list in a single row, which the redeeming and activating
 * actions read and write back through prizesOf and keepPrizes.
 */
import { query } from '../backend/functions';
import { table, type Reader, type Writer } from '../backend/tables';

type Prize = { _id: string; sku: string; status: 'ready' | 'review' | 'active'; error?: string };

const holdings = table<{ id: 'prizes'; prizes: Prize[] }>('prizes');

const DEMO: Prize[] = [
  { _id: 'prize_ready', sku: 'dorrin-week', status: 'ready' },
  { _id: 'prize_review', sku: 'velmar-month', status: 'review', error: 'We look at big prizes first.' },
  { _id: 'prize_active', sku: 'brenn-week', status: 'active' },
];

/** The prizes that an account has won. */
export const prizesOf = (db: Reader, account: string): Prize[] => db.get(holdings, 'prizes')?.prizes ?? (account === 'user_demo' ? DEMO : []);

/**
 * Replaces the whole list, so callers must pass the unchanged prizes too. Once a list is saved,
 * even an empty one, the demo prizes no longer stand in.
 */
export const keepPrizes = (db: Writer, prizes: Prize[]): void => db.replace(holdings, { id: 'prizes', prizes });

export const account = query({}, (ctx) => ({ prizes: prizesOf(ctx.db, ctx.account) }));
