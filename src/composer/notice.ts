import { useEffect, useState } from 'react';

/** What the composer tells above its field. */
export interface ComposerNotice {
  message: string;
  action?: 'settings' | 'upgrade';
  /** Why a plan with more is offered. */
  upgradeReason?: string;
  /** A limit is no failure. */
  tone?: 'limit';
}

const SHOWN_MS = 8000;

/** One notice at a time, each for its full time unless another one takes its place. */
export function useNotice() {
  const [notice, say] = useState<ComposerNotice | null>(null);
  useEffect(() => {
    if (!notice) return;
    const timer = setTimeout(() => say(null), SHOWN_MS);
    return () => clearTimeout(timer);
  }, [notice]);
  return { notice, say, dismiss: () => say(null) };
}
