import { keepEqual } from '@/foundation/keep-equal';

import type { MentionTarget } from './mentionables';

/** Gives the list before as long as nothing in it has changed, and when there is no new one. */
export function createTargetKeeper() {
  let kept: readonly MentionTarget[] = [];
  return (targets: readonly MentionTarget[] = kept) => (kept = keepEqual(kept, targets));
}
