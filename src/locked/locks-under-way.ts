import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';

/** The threads whose locks are being made on this phone. Nothing more may be said in them. */
export const locksUnderWay = createStore<ReadonlySet<string>>(new Set());
forgetOnSignOut('locks under way', () => locksUnderWay.set(new Set()));

export async function whileLocking<T>(threadId: string, work: () => Promise<T>): Promise<T> {
  locksUnderWay.set((now) => new Set(now).add(threadId));
  try {
    return await work();
  } finally {
    locksUnderWay.set((now) => new Set([...now].filter((id) => id !== threadId)));
  }
}
