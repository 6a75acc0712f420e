import { agreesTo } from '@/controls/agrees-to';
import { succeed } from '@/foundation/haptics';
import { tellFailure } from '@/foundation/tell-failure';
import { showAlert } from '@/platform/alert';

export interface Question {
  title: string;
  message: string;
  confirmLabel: string;
  destructive?: boolean;
  cancelLabel?: string;
}

/** Whether the person said yes. */
export const ask = ({ title, message, confirmLabel, destructive = false, cancelLabel }: Question): Promise<boolean> =>
  agreesTo(confirmLabel, title, message, { cancel: cancelLabel, isDestructive: destructive });

/** Tells something, and waits until it is read. */
export const tell = (title: string, message: string): Promise<void> =>
  new Promise((resolve) => {
    showAlert(title, message, [{ text: 'OK', onPress: () => resolve() }], { cancelable: true, onDismiss: resolve });
  });

export function sayDone(title: string, message?: string): void {
  succeed();
  showAlert(title, message);
}

export const sayCouldnt = (title: string, message = 'Try again in a moment.'): void => tellFailure(title, message);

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
  sayCouldnt(couldntOf(failure, fallback), failure instanceof AdvisedFailure ? failure.advice : undefined);
