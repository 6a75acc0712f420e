import { useEffect } from 'react';

import { useStorePart } from '@/foundation/store';

import { requestLock, useLockRequest } from './lock-request';
import { locksUnderWay } from './locks-under-way';
import { openText, UNREADABLE } from './sealed-text';
import { readKey, useIsThreadOpen } from './thread-keys';
import { endUnseen, unseenKeys } from './unseen-key';

/** Shows the recovery key of the locked thread on screen as soon as that is open, if nobody has seen it yet. */
export function useUnseenKey(threadId: string | null): void {
  const sealed = useStorePart(unseenKeys, (all) => (threadId === null ? undefined : all[threadId]));
  const isLocking = useStorePart(locksUnderWay, (threads) => threadId !== null && threads.has(threadId));
  const isOpen = useIsThreadOpen(threadId);
  const isShown = useLockRequest() !== null;
  useEffect(() => {
    if (threadId === null || typeof sealed !== 'string' || !isOpen || isLocking || isShown) return;
    const key = readKey(threadId);
    const recoveryCode = key ? openText(key, sealed) : UNREADABLE;
    // It is that of an earlier lock, or of one that never came to be.
    if (recoveryCode === UNREADABLE) endUnseen(threadId);
    else requestLock({ id: threadId, title: '', recoveryCode });
  }, [threadId, sealed, isOpen, isLocking, isShown]);
}
