/*
 * Runs the strip's decision over a table of billing and boost states, one row for each outcome.
 * Small builders start from a plain record and change just what a row is about, so a row's
 * difference is its meaning. The clock is fixed at 0, which keeps the results independent of when
 * they run.
 */
import { expect, it } from 'vitest';

import type { Billing, Limits } from '@/billing/billing-record';
import type { Boost } from '@/billing/boost';
import type { BoostState } from '@/billing/use-boost';

import { stripView } from './strip-view';

/**
 * By default it doesn't reach the free plan; the row about a free boost turns that on.
 */
const BOOST: Boost = { id: 'b', startsAt: null, endsAt: null, appliesToTolvi: false, boost: 1.5, headline: '', subtext: null };
const NO_BOOST: BoostState = { boost: null, phase: null, msLeft: null };
/**
 * The 60,000 milliseconds left are what a row expects to read as "1m 00s left".
 */
const live = (boost: Partial<Boost> = {}): BoostState => ({ boost: { ...BOOST, ...boost }, phase: 'live', msLeft: 60_000 });

/**
 * Not paid and without a plan: both are needed to get the free view.
 */
const FREE = { isPaid: false, plan: null, tolviMessages: null, limits: null } as Billing;
const PAID = { ...FREE, isPaid: true };
const LIMITS = { planId: 'brenn', block: null, weekly: null, uploads: null, images: null } as Limits;
/**
 * The given limits are spread last, so a row can replace the plan, or even the block.
 */
const blocked = (reason: string, limits: Partial<Limits> = {}) => ({
  ...PAID,
  limits: { ...LIMITS, block: { reason, resetsAt: null }, ...limits },
});
/**
 * 8 of 10 used gives a meter of 80, while the line counts the 2 that remain.
 */
const MESSAGES = { remaining: 2, included: 10, used: 8, nextResetAt: 0, interval: 'day' };

/**
 * A boost counts as seen unless a row says otherwise, since an unseen one shows no strip to those
 * who pay.
 */
const view = (billing: Billing | null, boost = NO_BOOST, boostSeen = true) => stripView({ billing, boost, boostSeen, now: 0 });

// The free week row also carries messages, which shows that the week goes first. Its 130% stays in
// the line, but the meter stops at 100.
it.each<[string, ReturnType<typeof view>, object | null]>([
  ['nothing while billing loads', view(null), null],
  ['nothing to those who pay', view(PAID), null],
  ['a boost that was seen', view(PAID, live()), { kind: 'boost', chip: '1.5×', detail: '1m 00s left', action: null }],
  ['no boost that is still to be announced', view(PAID, live(), false), null],
  ['a block before a boost', view(blocked('weekly_exhausted'), live()), { kind: 'blocked', line: 'You’ve used this week’s limit', action: { emphasis: 'primary', reason: 'weekly_exhausted' } }],
  ['a short block calmly', view(blocked('session_exhausted')), { action: { emphasis: 'secondary', reason: 'session_exhausted' } }],
  ['no offer beyond the top plan', view(blocked('weekly_exhausted', { planId: 'velmar_max' })), { kind: 'blocked', action: null }],
  ['a block of a new kind', view(blocked('new')), { line: '' }],
  ['the free week', view({ ...FREE, tolviMessages: MESSAGES, limits: { ...LIMITS, weekly: { usedPct: 130, nextResetAt: 0 } } }), { line: 'You’re on Tolvi · 130% of this week used', meter: 100 }],
  ['the free messages', view({ ...FREE, tolviMessages: MESSAGES }), { line: 'You’re on Tolvi · 2 of 10 messages left today', meter: 80, glyph: null }],
  ['an empty allowance without a meter', view({ ...FREE, tolviMessages: { ...MESSAGES, included: 0 } }), { meter: null }],
  ['only a boost that reaches the free plan', view(FREE, live()), { line: 'You’re on Tolvi', glyph: null }],
  ['a boost of the free plan', view(FREE, live({ appliesToTolvi: true })), { glyph: 'boost', glyphLabel: 'Limits are boosted 1.5×' }],
])('shows %s', (_, shown, expected) => {
  // Only the fields named in a row are compared, so the others are free to change.
  if (expected) expect(shown).toMatchObject(expected);
  else expect(shown).toBeNull();
});
