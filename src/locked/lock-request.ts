import { openScreen } from '@/app-state/screens';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore } from '@/foundation/store';

export interface LockRequest {
  id: string;
  title: string;
  /** It is locked, and nobody has seen this yet. */
  recoveryCode?: string;
}

/** The thread that the person wants to lock, for the screen that does it. */
const lockRequest = createStore<LockRequest | null>(null);
forgetOnSignOut('thread to be locked', () => lockRequest.set(null));

export const useLockRequest = () => useStore(lockRequest);

export const closeLockRequest = () => lockRequest.set(null);

export function requestLock(request: LockRequest): void {
  lockRequest.set(request);
  // The menu closes first.
  setTimeout(() => openScreen('lock'), 0);
}
