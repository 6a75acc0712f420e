import type { ConvexReactClient } from 'convex/react';
import type { FunctionReference } from 'convex/server';

import type { PlainOnly } from '@/foundation/backend/reference';

/**
 * Words of a thread that the floors below send, such as the text of one of its documents. They leave by the one gate, which
 * refuses locked threads, and which is on a floor above: it says here where it is.
 */
type SendPlain = <F extends PlainOnly<FunctionReference<'mutation'>>>(
  client: ConvexReactClient,
  threadId: string | null,
  reference: F,
  args: F['_args'],
  when: { atOnce: true },
) => Promise<F['_returnType']>;

let gate: SendPlain = () => Promise.reject(new Error('Nobody has said yet which threads are locked.'));

export const setPlainGate = (next: SendPlain) => void (gate = next);

export const sendPlain: SendPlain = (...call) => gate(...call);
