import { describeConvexError } from '@/foundation/backend/errors';
import { fail } from '@/foundation/haptics';
import { showAlert } from '@/platform/alert';

import { isMemoryRefusal } from './memory-api';

/** Tells of a change that failed. A refusal is shown by the pages of memory themselves. */
export function tellFailure(title: string, error: unknown): void {
  if (isMemoryRefusal(error)) return;
  fail();
  showAlert(title, describeConvexError(error));
}
