import { useCallback, useEffect, useState } from 'react';

import type { Notice } from '@/attachments/notice';

const SHOWN_MS = 8000;

/** One notice at a time, each for its full time unless another one takes its place. */
export function useNotice() {
  const [notice, say] = useState<Notice | null>(null);
  useEffect(() => {
    if (!notice) return;
    const timer = setTimeout(() => say(null), SHOWN_MS);
    return () => clearTimeout(timer);
  }, [notice]);
  const dismiss = useCallback(() => say(null), []);
  /** What it says is no longer so. */
  const withdraw = useCallback((old: Notice) => say((now) => (now === old ? null : now)), []);
  return { notice, say, dismiss, withdraw };
}
