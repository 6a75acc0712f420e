import type { ConvexReactClient } from 'convex/react';
import type { FunctionReference } from 'convex/server';

type Client = Pick<ConvexReactClient, 'mutation' | 'subscribeToConnectionState'>;

/** What the client still has to hear of. Its types hide this, and an update of the package may move it. */
interface Requests {
  inflightRequests: Map<number, unknown>;
  onResponse(answer: { type: 'MutationResponse'; requestId: number; success: false; result: string; logLines: [] }): unknown;
}

/**
 * Calls a mutation that holds only for what was just read. The client would send it once more over the next connection, hours
 * later when the phone slept. So it fails with the connection (`isCutOff`). It may have arrived all the same.
 */
export async function overThisConnection<M extends FunctionReference<'mutation'>>(
  client: Client,
  mutation: M,
  args: M['_args'],
): Promise<M['_returnType']> {
  const answer = client.mutation(mutation, args);
  const requests = (client as { sync?: { requestManager?: Partial<Requests> } }).sync?.requestManager;
  const requestId = requests?.inflightRequests && [...requests.inflightRequests.keys()].at(-1);
  if (requestId === undefined || !requests?.onResponse) return answer;
  const stop = client.subscribeToConnectionState(({ isWebSocketConnected }) => {
    if (isWebSocketConnected) return;
    requests.onResponse?.({ type: 'MutationResponse', requestId, success: false, result: 'Connection lost', logLines: [] });
  });
  return answer.finally(stop);
}
