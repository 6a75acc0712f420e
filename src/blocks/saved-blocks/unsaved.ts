import type { ConvexReactClient } from 'convex/react';

import { threadApi } from '@/foundation/backend/thread-api';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { deleteKeptFile, jsonOf, keptFileNames, readKeptFile, writeKeptFile } from '@/foundation/kept-files';
import { list, record } from '@/foundation/readers';
import type { ServerRow } from '@/message/server-row';
import { claim } from '@/platform/claims';
import { randomId } from '@/platform/random-id';
import { cachedRows } from '@/thread-data/cached-rows';
import { plainMutation } from '@/thread-data/plain-calls';

import type { BlockChange } from './sending';

/**
 * What was set in blocks and isn't saved yet, for the case that the app closes before. Each run of the app has a file of its
 * own, so that no tab overwrites what another keeps, and the next run saves what a former one has left.
 */
interface Unsaved {
  threadId: string;
  messageId: string;
  /** The stream of the reply: another one has other blocks. */
  streamId?: string;
  change: BlockChange;
}

const PREFIX = 'unsaved-blocks.';
const OWN = `${PREFIX}${randomId()}`;

/** By control, its latest value. */
const unsaved = new Map<string, Unsaved>();
/** The controls that were set in this run: what a former one has left for them is out of date. */
const setHere = new Set<string>();
/** The files that this run has claimed, its own among them. */
const claimed = new Set<string>();
forgetOnSignOut('values of blocks to save', () => {
  unsaved.clear();
  setHere.clear();
});

const refOf = (messageId: string, { block, control }: BlockChange) => `${messageId}:${block}:${control}`;

/** Keeps changes until the function that it gives is called. What the backend refuses is tried once more by the next run. */
export function keepUnsaved(
  client: ConvexReactClient,
  owner: string,
  { threadId, messageId, changes }: { threadId: string; messageId: string; changes: readonly BlockChange[] },
): () => void {
  const streamId = cachedRows(client, threadId)?.find(({ id }) => id === messageId)?.streamId;
  const added = changes.map((change) => [refOf(messageId, change), { threadId, messageId, streamId, change }] as const);
  for (const [ref, each] of added) {
    unsaved.set(ref, each);
    setHere.add(ref);
  }
  if (!claimed.has(OWN)) void claim(OWN);
  claimed.add(OWN);
  write(owner);
  return () => {
    for (const [ref, each] of added) if (unsaved.get(ref) === each) unsaved.delete(ref);
    write(owner);
  };
}

function write(owner: string) {
  const json = unsaved.size > 0 ? jsonOf({ owner, values: [...unsaved.values()] }) : undefined;
  if (json === undefined) deleteKeptFile(OWN);
  else writeKeptFile(OWN, json);
}

/** Saves what former runs of the app have left, and what another tab leaves as soon as that closes. */
export function saveLeftValues(client: ConvexReactClient, owner: string): void {
  for (const file of keptFileNames()) {
    if (!file.startsWith(PREFIX) || claimed.has(file)) continue;
    claimed.add(file);
    void claim(file).then((letGo) => saveLeft(client, owner, file).finally(letGo));
  }
}

async function saveLeft(client: ConvexReactClient, owner: string, file: string): Promise<void> {
  const { owner: whose, values } = leftIn(file);
  const left = whose === owner ? values : [];
  for (const { threadId, messageId, streamId } of new Map(left.map((each) => [each.messageId, each])).values()) {
    try {
      const rows = (await client.query(threadApi.messages.listForThread, { threadId })) as readonly ServerRow[];
      const reply = rows.find(({ id }) => id === messageId);
      const changes = left
        .filter((each) => each.messageId === messageId && !setHere.has(refOf(messageId, each.change)))
        .map(({ change }) => change);
      if (reply?.streamId !== streamId || changes.length === 0) continue;
      await plainMutation(client, threadId, threadApi.uiState.save, { threadId, messageId, changes });
    } catch (error) {
      console.warn("Couldn't save what was set in a reply.", error);
    }
  }
  deleteKeptFile(file);
}

function leftIn(file: string): { owner: unknown; values: Unsaved[] } {
  const kept = record(readKeptFile(file));
  return { owner: kept?.owner, values: (list(kept?.values) ?? []) as Unsaved[] };
}

/** These threads are locked now: nothing that was set in them stays in the clear. */
export function dropUnsaved(threadIds: readonly string[]): void {
  for (const [ref, { threadId }] of unsaved) if (threadIds.includes(threadId)) unsaved.delete(ref);
  for (const file of keptFileNames().filter((name) => name.startsWith(PREFIX))) {
    const { owner, values } = leftIn(file);
    const rest = values.filter(({ threadId }) => !threadIds.includes(threadId));
    if (rest.length < values.length) writeKeptFile(file, jsonOf({ owner, values: rest }) ?? '');
  }
}
