/*
 * Reads the two fields from which hasFailed and hasWorked judge a step.
 */
import { flag, text } from '@/foundation/readers';

import type { Raw } from './step-kind';

export const outcome = (raw: Raw) => ({ ok: flag(raw.ok), error: text(raw.error) });
