import { describeConvexError } from '@/foundation/backend/errors';
import { fail } from '@/foundation/haptics';
import { showAlert } from '@/platform/alert';

/** Tells the person that something they did had no effect, and why when there is an error. */
export function tellFailure(title: string, error?: unknown): void {
  fail();
  showAlert(title, error === undefined ? undefined : describeConvexError(error));
}
