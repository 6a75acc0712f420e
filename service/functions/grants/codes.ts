/*
 * Looks up codes in a fixed list and says what they are worth. `preview` describes a code without
 * writing anything, and `grantOf` works out what a usable one gives, counting a plan's days from
 * the moment of the call. The `redeemed` table is shared with the action that redeems.
 */
import { v } from 'convex/values';

import { query } from '../../backend/functions';
import { table } from '../../backend/tables';

/**
 * In milliseconds, as Date.now() counts: 30 days are 2,592,000,000.
 */
const DAY = 24 * 3600_000;

/**
 * `kind` decides which fields are there, so check it before reading `days` or `extraUsageAmount`.
 * A plan whose `days` is null has no end.
 */
type Code = { status: 'ok' | 'disabled' | 'expired' | 'used_up'; summary: string } & (
  | { kind: 'plan'; planName: string; days: number | null }
  | { kind: 'extra_usage'; extraUsageAmount: number }
);

/** Codes that work here, each once for every account, and some that don't. */
const CODES = new Map<string, Code>([
  ['MONTH', { status: 'ok', summary: 'Brenn for 30 days', kind: 'plan', planName: 'Brenn', days: 30 }],
  ['YEAR', { status: 'ok', summary: 'Brenn for a year', kind: 'plan', planName: 'Brenn', days: 365 }],
  ['FOREVER', { status: 'ok', summary: 'Brenn for good', kind: 'plan', planName: 'Brenn', days: null }],
  ['EXTRA-25', { status: 'ok', summary: '$25 of extra usage', kind: 'extra_usage', extraUsageAmount: 25 }],
  ['OFF', { status: 'disabled', summary: 'Brenn for 30 days', kind: 'plan', planName: 'Brenn', days: 30 }],
  ['OLD', { status: 'expired', summary: 'Brenn for 30 days', kind: 'plan', planName: 'Brenn', days: 30 }],
  ['GONE', { status: 'used_up', summary: 'Brenn for 30 days', kind: 'plan', planName: 'Brenn', days: 30 }],
]);

/** The codes that an account has redeemed. */
export const redeemed = table<{ id: string }>('redeemedCodes');

/**
 * Spaces around it and small letters don't matter: " month " finds MONTH. An unknown code gives
 * undefined.
 */
export const codeNamed = (code: string) => CODES.get(code.trim().toUpperCase());

export const preview = query({ code: v.string() }, ({ db }, { code }) => {
  const found = codeNamed(code);
  return {
    status: found?.status ?? 'not_found',
    code,
    summary: found?.summary ?? '',
    redeemedByYou: db.get(redeemed, code) !== undefined,
  };
});

/** What redeeming a code gives now. */
export const grantOf = (code: Code) => ({
  kind: code.kind,
  planName: code.kind === 'plan' ? code.planName : null,
  until: code.kind === 'plan' && code.days !== null ? Date.now() + code.days * DAY : null,
  extraUsageAmount: code.kind === 'extra_usage' ? code.extraUsageAmount : 0,
});
