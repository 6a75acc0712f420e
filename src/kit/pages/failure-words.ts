import { describeConvexError } from '@/foundation/backend/errors';
import { showAlert } from '@/platform/alert';

export const PLAN_REQUIRED = 'Integrations come with a paid plan.';
export const TRY_AGAIN = 'Something went wrong. Try again in a moment.';

const PLAN_REFUSAL = /\bpaid (feature|plans?|perk)\b/i;
/** All that the backend says of a fault of its own. */
const SERVER_ERROR = /^server error$/i;

export const isPlanRefusal = (failure: unknown): boolean => PLAN_REFUSAL.test(describeConvexError(failure));

/** What the backend says of a failed call. The fallback stands in where it has no words. */
export function ownWords(failure: unknown, fallback: string): string {
  const words = describeConvexError(failure);
  return SERVER_ERROR.test(words) ? fallback : words;
}

/** A failed call in words, for what has to do with integrations. */
export const failureMessage = (failure: unknown, fallback: string): string =>
  isPlanRefusal(failure) ? PLAN_REQUIRED : ownWords(failure, fallback);

/** Tells of a failed call. With `onPress`, which opens the plans, a refusal for want of one leads there. */
export function alertFailure(title: string, failure: unknown, fallback: string, onPress?: () => void): void {
  if (!onPress || !isPlanRefusal(failure)) {
    showAlert(title, failureMessage(failure, fallback));
    return;
  }
  showAlert(title, PLAN_REQUIRED, [
    { text: 'Not now', style: 'cancel' },
    { text: 'See plans', isPreferred: true, onPress },
  ]);
}
