/*
 * Turns billing, boost and time into the one thing the strip should say, or null for nothing. The
 * cases are tried in order of weight: a block first, then the free plan, then a boost for the
 * rest. It keeps no state and takes the time as an argument, so the same input gives the same
 * view.
 */
import { limitsOf, TOP_PLAN, type Billing, type Limits } from '@/billing/billing-record';
import { boostReaches, boostTimeLeft, formatBoost, type Boost } from '@/billing/boost';
import { freeMessagesLine, freeWeekLine, limitTitle, resetLabel, upgradeEmphasis } from '@/billing/limit-words';
import type { BoostState } from '@/billing/use-boost';
import { clamp } from '@/foundation/clamp';

/** Where the person stands with the limits of their plan. */
export interface StripView {
  kind: 'blocked' | 'free' | 'boost';
  /**
   * Empty when the reason for a block has no title.
   */
  line: string;
  detail: string | null;
  /** How much is used, from 0 to 100. */
  meter: number | null;
  glyph: 'limit' | 'boost' | null;
  /** What the glyph says, where nothing else does. */
  glyphLabel: string | null;
  /** By how much limits are raised. */
  chip: string | null;
  /** The offer of a plan with more. */
  action: { emphasis: 'primary' | 'secondary'; reason: string } | null;
}

interface Standing {
  billing: Billing | null;
  boost: BoostState;
  boostSeen: boolean;
  now: number;
}

/**
 * Spread first in each view, so that a view names just the fields it fills and the rest are null.
 */
const PLAIN = { detail: null, meter: null, glyph: null, glyphLabel: null, chip: null, action: null };

export function stripView({ billing, boost: { boost, phase, msLeft }, boostSeen, now }: Standing): StripView | null {
  if (!billing) return null;
  const limits = limitsOf(billing);
  if (limits?.block) return blockedView(limits, limits.block, now);
  // Null unless the boost is live and reaches this person, so what follows need not ask again.
  const counting = boost && phase === 'live' && boostReaches(boost, billing.isPaid) ? boost : null;
  // Someone who doesn't pay but has a plan is not shown the free view and goes on to the boost.
  if (!billing.isPaid && !billing.plan) return freeView(billing, limits, counting);
  // An unseen boost is held back here, though the free view above shows its glyph either way.
  if (!counting || !boostSeen) return null;
  return {
    ...PLAIN,
    kind: 'boost',
    line: 'Limits boosted',
    detail: boostTimeLeft(msLeft),
    chip: formatBoost(counting.boost),
  };
}

function blockedView({ planId, uploads, images }: Limits, block: NonNullable<Limits['block']>, now: number): StripView {
  const { reason, resetsAt } = block;
  // A count of 0 becomes undefined, just like a missing one, so the title is never given a zero.
  const counts = { uploads: uploads?.included || undefined, images: images?.included || undefined };
  // On the top plan there is nothing more to offer, so the strip has no button.
  return {
    ...PLAIN,
    kind: 'blocked',
    line: limitTitle(reason, counts) ?? '',
    detail: resetLabel(resetsAt, now),
    glyph: 'limit',
    action: planId === TOP_PLAN ? null : { emphasis: upgradeEmphasis(reason), reason },
  };
}

function freeView({ tolviMessages }: Billing, limits: Limits | null, boost: Boost | null): StripView {
  // Spreading a null boost adds nothing, which leaves the glyph and its label null.
  return {
    ...PLAIN,
    kind: 'free',
    ...freeUse(limits?.weekly ?? null, tolviMessages),
    ...(boost && { glyph: 'boost', glyphLabel: `Limits are boosted ${formatBoost(boost.boost)}` }),
    action: { emphasis: 'primary', reason: 'general' },
  };
}

function freeUse(weekly: Limits['weekly'], messages: Billing['tolviMessages']): Pick<StripView, 'line' | 'meter'> {
  // The line gets the raw percentage and the meter a clamped one: 130 is told as 130 but drawn as
  // 100.
  if (weekly) return { line: freeWeekLine(weekly.usedPct), meter: clamp(weekly.usedPct, 0, 100) };
  if (!messages) return { line: 'You’re on Tolvi', meter: null };
  const { used, included } = messages;
  // An allowance of 0 would divide by zero, so it has no meter. 8 used of 10 gives 80.
  return { line: freeMessagesLine(messages), meter: included > 0 ? clamp((used / included) * 100, 0, 100) : null };
}
