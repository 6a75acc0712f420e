import { IN_A_MOMENT } from '@/foundation/backend/errors';
import { succeed } from '@/foundation/haptics';
import { tellFailure } from '@/foundation/tell-failure';
import { showAlert } from '@/platform/alert';

export interface Question {
  title: string;
  message: string;
  confirmLabel: string;
}

/** Tells something, and waits until it is read. */
export const tell = (title: string, message: string): Promise<void> =>
  new Promise((resolve) => {
    showAlert(title, message, [{ text: 'OK', onPress: () => resolve() }], { cancelable: true, onDismiss: resolve });
  });

export function sayDone(title: string, message?: string): void {
  succeed();
  showAlert(title, message);
}

/** The title for a failure: its own, where it has words that are meant for the person. */
export const couldntOf = (failure: unknown, fallback: string): string =>
  failure instanceof Error && failure.message.startsWith("Couldn't") ? failure.message : fallback;

/** A failure that is told with other advice than to try again. */
export class AdvisedFailure extends Error {
  constructor(
    title: string,
    readonly advice: string,
  ) {
    super(title);
  }
}

/** Tells of a failed purchase or plan change. */
export const sayFailure = (failure: unknown, fallback: string): void =>
  tellFailure(couldntOf(failure, fallback), failure instanceof AdvisedFailure ? failure.advice : IN_A_MOMENT);
