import { describeConvexError } from '@/foundation/backend/errors';

/** A call that takes longer is most likely waiting for a connection. */
export const LATE_MS = 6000;

/** The backend's client holds calls until there is a connection, and says nothing of it. Then the person is told. */
export async function tellWhenLate<Result>(call: Promise<Result>, tell: (words: string) => void): Promise<Result> {
  const timer = setTimeout(() => tell(describeConvexError('connection lost')), LATE_MS);
  try {
    return await call;
  } finally {
    clearTimeout(timer);
  }
}
