import { describeConvexError, ownWords } from '@/foundation/backend/errors';
import { fail } from '@/foundation/haptics';
import { tellFailure } from '@/foundation/tell-failure';
import { showAlert } from '@/platform/alert';

export const PLAN_REQUIRED = 'Integrations come with a paid plan.';

const PLAN_REFUSAL = /\bpaid (feature|plans?|perk)\b/i;

export const isPlanRefusal = (failure: unknown): boolean => PLAN_REFUSAL.test(describeConvexError(failure));

/** A failed call in words, for what has to do with integrations. */
export const failureMessage = (failure: unknown, fallback: string): string =>
  isPlanRefusal(failure) ? PLAN_REQUIRED : ownWords(failure, fallback);

/** Tells of a failed call. With `onPress`, which opens the plans, a refusal for want of one leads there. */
export function alertFailure(title: string, failure: unknown, fallback: string, onPress?: () => void): void {
  if (!onPress || !isPlanRefusal(failure)) {
    tellFailure(title, isPlanRefusal(failure) ? PLAN_REQUIRED : failure, fallback);
    return;
  }
  fail();
  showAlert(title, PLAN_REQUIRED, [
    { text: 'Not now', style: 'cancel' },
    { text: 'See plans', isPreferred: true, onPress },
  ]);
}
