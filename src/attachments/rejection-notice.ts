import type { Rejection } from './draft-attachment';
import type { Notice } from './notice';

/** What to tell about files that were not taken; null when all were. */
export function rejectionNotice(rejections: readonly Rejection[]): Notice | null {
  const limited = rejections.find((rejection) => rejection.limited);
  if (limited) {
    return { message: limited.reason, action: 'upgrade', upgradeReason: 'uploads_exhausted', tone: 'limit' };
  }
  const [first, ...others] = rejections;
  if (!first) return null;
  const what = others.length === 0 ? `“${first.name}”` : `${rejections.length} files`;
  return { message: `${what} can’t be attached. ${first.reason}` };
}
