import { tellFailure } from '@/foundation/tell-failure';

import { isMemoryRefusal } from './memory-api';

/** Tells of a change that failed. A refusal is shown by the pages of memory themselves. */
export function tellUnlessRefused(title: string, error: unknown): void {
  if (!isMemoryRefusal(error)) tellFailure(title, error);
}
