import type { ConvexReactClient } from 'convex/react';
import type { FunctionReference } from 'convex/server';

interface Client extends Partial<Pick<ConvexReactClient, 'subscribeToConnectionState'>> {
  /**
   * What the client still wants to hear of, and how it hears. Its types hide this, and an update of the package may move it:
   * then calls are sent again as the client does by itself.
   */
  sync?: {
    requestManager?: { inflightRequests?: Map<number, unknown> };
    webSocketManager?: { onMessage?(answer: Refusal): unknown };
  };
}

interface Refusal {
  type: 'MutationResponse';
  requestId: number;
  success: false;
  result: string;
  logLines: [];
}

/**
 * Runs what calls the backend at once. The client sends a call that has lost its connection again over the next one, hours
 * later when the phone slept. Here it fails instead (`isCutOff`): with the connection if `isDue` says so then, or by `takeBack`.
 * It may have arrived all the same.
 */
export function withTakeBack<Result>(client: object, call: () => Promise<Result>, isDue = () => true) {
  const { sync, subscribeToConnectionState: follow } = client as Client;
  const unanswered = () => [...(sync?.requestManager?.inflightRequests?.keys() ?? [])];
  const others = unanswered();
  const result = call();
  const mine = unanswered().filter((id) => !others.includes(id));
  const takeBack = () => {
    for (const requestId of unanswered().filter((id) => mine.includes(id))) {
      sync?.webSocketManager?.onMessage?.({ type: 'MutationResponse', requestId, success: false, result: 'Connection lost', logLines: [] });
    }
  };
  const stop = follow?.call(client as ConvexReactClient, ({ isWebSocketConnected }) => {
    if (!isWebSocketConnected && isDue()) takeBack();
  });
  const end = () => stop?.();
  void result.then(end, end);
  return { result, takeBack };
}

/** Calls a mutation that holds only for what was just read. It fails with the connection. */
export const overThisConnection = <M extends FunctionReference<'mutation'>>(
  client: Pick<ConvexReactClient, 'mutation'>,
  mutation: M,
  args: M['_args'],
): Promise<M['_returnType']> => withTakeBack(client, () => client.mutation(mutation, args)).result;
