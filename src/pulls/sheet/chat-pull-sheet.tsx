/*
 * Shows the sheet for the pull request on one chat card, fed by a connection to the card's
 * computer. The hook wraps that connection in a small store: subscribing connects and publishes
 * the connection, and the function that subscribing returns closes it. Until a connection has been
 * published, nothing is rendered.
 */
import { useConvex } from 'convex/react';
import { useCallback, useMemo } from 'react';

import { ticketFor } from '@/code/relay/ticket';
import { createStore, useStore } from '@/foundation/store';
import type { PullCard } from '@/message/pull-card';

import { hearOfPull } from '../card/heard-pulls';
import { cardRef } from '../card/preview';
import type { PullDetail } from '../records/detail';
import { connectPull, type PullConnection } from '../state/pull-connection';
import { PullSheet } from './pull-sheet';

interface ChatPullSheetProps {
  pull: PullCard;
  close: () => void;
  /** False while it slides away. */
  visible?: boolean;
}

/** The sheet of a card's pull request, with its own line to the card's computer. */
export function ChatPullSheet({ pull, close, visible }: ChatPullSheetProps) {
  const source = usePullConnection(pull.computerId);
  const target = useMemo(() => ({ ref: cardRef(pull), url: pull.url }), [pull]);
  // Keeps its identity while the card stays the same, because PullSheet reports the detail again
  // whenever onRead changes.
  const hear = useCallback((detail: PullDetail) => hearOfPull(pull, detail), [pull]);
  return source && <PullSheet source={source} target={target} visible={visible} onClose={close} onRead={hear} />;
}

/** Stands as long as the sheet follows it. */
function usePullConnection(computerId: string): PullConnection | undefined {
  const client = useConvex();
  // Another client or computer makes a new store, which starts empty and opens its own connection.
  const line = useMemo(() => {
    const opened = createStore<PullConnection | undefined>(undefined);
    const subscribe = () => {
      const connection = connectPull(() => ticketFor(client, computerId));
      opened.set(connection);
      return connection.close;
    };
    return { get: opened.get, subscribe };
  }, [client, computerId]);
  return useStore(line);
}
