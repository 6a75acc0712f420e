/*
 * Turns the text of a failed reply into words for the person and an action to offer. The text is
 * first sorted into a limit, a missing plan feature, an overload or a general failure, and that
 * kind decides the words. A limit can also be described straight from its block, by callers that
 * know the plan's daily numbers; both ways go through the same function.
 */
import { LIMIT_SENTINEL_PREFIX, parseLimitSentinel, type LimitBlock } from '@/message/limit-sentinel';
import { limitTitle, resetLabel, upgradeEmphasis } from '@/billing/limit-words';

/** What a failed reply says about itself. */
type MessageError =
  | { kind: 'limit'; block: LimitBlock }
  /** The plan lacks a feature. */
  | { kind: 'gate'; feature: string }
  | { kind: 'overload' }
  | { kind: 'generic'; detail?: string };

interface ErrorWords {
  title: string;
  detail: string;
  action: 'upgrade' | 'retry' | 'plans';
  /** Why plans are offered. */
  upgradeReason?: string;
  emphasis?: 'primary' | 'secondary';
}

const OVERLOAD = '__SERVER_OVERLOAD__';

/**
 * The order matters. A gate begins with the same prefix as a limit, so the limit parser goes first
 * and whatever it turns down is read as a gate. If `reasoning` follows the prefix, that becomes
 * the feature to look up.
 */
function parseMessageError(text: string): MessageError {
  const block = parseLimitSentinel(text);
  if (block) return { kind: 'limit', block };
  if (text.startsWith(LIMIT_SENTINEL_PREFIX)) return { kind: 'gate', feature: text.slice(LIMIT_SENTINEL_PREFIX.length) };
  if (text.startsWith(OVERLOAD)) return { kind: 'overload' };
  return { kind: 'generic', detail: failureDetail(text.trim()) };
}

/**
 * Replaces technical messages with words a person can act on. Memory is tested first, so a text
 * that names both memory and a stack trace still gets the advice about attachments.
 */
function failureDetail(text: string): string | undefined {
  if (/ran out of memory|memory usage|out of memory/i.test(text)) {
    return 'That message was too large to process. A large attachment is the usual cause. Try a smaller file, or send it on its own.';
  }
  if (/javascript execution|internalservererror|stack trace/i.test(text)) return 'The server ran into a problem. Try again.';
  // An empty text becomes undefined so that `??` in `describeMessageError` puts in its own
  // sentence; an empty string would get past it.
  return text || undefined;
}

const UPGRADE = 'Upgrade your plan to use it.';
const MORE = 'Upgrade for more, or wait for it to refill.';
const MODEL: Gate = ['This model requires a paid plan.', UPGRADE, 'models'];

type Gate = [title: string, detail: string, upgradeReason: string];

/**
 * The keys are what may follow the prefix in the error text. One that isn't listed gets
 * `ANY_GATE`.
 */
const GATES: ReadonlyMap<string, Gate> = new Map<string, Gate>([
  ['usage', ['You’ve used all of your plan’s usage.', MORE, 'general']],
  ['messages', ['You’ve reached your message limit.', MORE, 'tolvi_exhausted']],
  ['reasoning', ['Thinking requires a paid plan.', UPGRADE, 'thinking']],
  ['can_search', ['Web search requires a paid plan.', UPGRADE, 'search']],
  ['files', ['Files this large require a paid plan.', 'Upgrade to send larger files.', 'general']],
  ['auto', MODEL],
  ['basic', MODEL],
  ['max', MODEL],
  ['image', ['Image generation requires a paid plan.', UPGRADE, 'general']],
  [
    'subscription',
    ['Models on your own plan or API key require a paid Korvu plan.', 'Upgrade to use them.', 'subscriptions'],
  ],
  ['computer', ['Using your computer requires a paid plan.', 'Upgrade to use it.', 'general']],
  [
    'compact',
    [
      'This conversation is too long for the free plan.',
      'Upgrade to keep going here, or start a new thread.',
      'general',
    ],
  ],
]);

const ANY_GATE: Gate = ['This requires a paid plan.', UPGRADE, 'general'];

/** `included` tells how many uploads and pictures the plan has a day, where that is known. */
export function describeLimitBlock(
  { reason, resetsAt }: LimitBlock,
  now: number,
  included: { uploads?: number; images?: number } = {},
): ErrorWords {
  // A null time means that the reset is unknown, and the limit counts as still in force. A time
  // equal to `now` has passed already, so asking again is offered instead of an upgrade.
  if (resetsAt !== null && resetsAt <= now) {
    return { title: 'Your limit has reset.', detail: 'Ask again to keep going.', action: 'retry' };
  }
  return {
    title: `${limitTitle(reason, included)}.`,
    detail: resetLabel(resetsAt, now) ?? 'Upgrade for more, or wait for it to reset.',
    action: 'upgrade',
    upgradeReason: reason,
    emphasis: upgradeEmphasis(reason),
  };
}

export function describeMessageError(text: string, now = Date.now()): ErrorWords {
  const error = parseMessageError(text);
  switch (error.kind) {
    case 'limit':
      // The plan's daily numbers aren't known here, so the empty default for `included` applies.
      return describeLimitBlock(error.block, now);
    case 'gate': {
      const [title, detail, upgradeReason] = GATES.get(error.feature) ?? ANY_GATE;
      return { title, detail, upgradeReason, action: 'plans' };
    }
    case 'overload':
      return { title: 'Korvu is overloaded right now.', detail: 'Wait a moment and try again.', action: 'retry' };
    case 'generic':
      return { title: 'Something went wrong.', detail: error.detail ?? 'The reply didn’t finish.', action: 'retry' };
  }
}
