/*
 * Gets an item's peek, or null where there is nothing to show. A document's text comes from a
 * backend query, a file's from a request for its first 2048 bytes, and both go through the parsers
 * in `peek`. A failed request or an abort is not caught here but rejects the promise, so the
 * caller has to deal with it.
 */
import type { ConvexReactClient } from 'convex/react';

import { upToDate } from '@/foundation/backend/line';
import { query } from '@/foundation/backend/reference';
import { decodeTextFile } from '@/foundation/codecs';
import { streamingFetch } from '@/platform/streaming-fetch';

import { languageOfName, linesOf, peekStyleOf, proseOf, wholeLinesOf, type Peek, type PeekItem } from './peek';

const FILE_PEEK_BYTES = 2048;
const FILE_PATIENCE_MS = 15_000;

const documentPeekQuery = query<
  { documentId: string },
  { format: string; text: string; language?: string | null } | null
>('library/browse:peek');

export async function fetchPeek(client: ConvexReactClient, item: PeekItem): Promise<Peek | null> {
  if (item.kind === 'document') {
    await upToDate(client);
    const answer = await client.query(documentPeekQuery, { documentId: item.id });
    if (!answer) return null;
    return answer.format === 'code' ? linesOf(answer.text, answer.language ?? undefined) : proseOf(answer.text);
  }
  const head = item.url ? await fetchHead(item.url) : null;
  if (!head) return null;
  // A file of 5000 bytes is longer than the 2048 asked for, so its last, half line is dropped. An
  // unknown size counts as 0 and leaves the text as it came.
  const text = wholeLinesOf(decodeTextFile(head), (item.size ?? 0) > FILE_PEEK_BYTES);
  return peekStyleOf(item) === 'prose' ? proseOf(text) : linesOf(text, languageOfName(item.name));
}

/** The first bytes of a file. A server that sends all of it is not listened to any further. */
async function fetchHead(url: string): Promise<Uint8Array | null> {
  const controller = new AbortController();
  const timer = setTimeout(() => controller.abort(), FILE_PATIENCE_MS);
  try {
    const response = await streamingFetch(url, {
      headers: { Range: `bytes=0-${FILE_PEEK_BYTES - 1}` },
      signal: controller.signal,
    });
    if (!response.ok) return null;
    const head = new Uint8Array(FILE_PEEK_BYTES);
    let length = 0;
    const reader = response.body?.getReader();
    while (reader && length < FILE_PEEK_BYTES) {
      const { done, value } = await reader.read();
      if (done) break;
      // A server may ignore the range. With 2000 bytes held, a part of 500 is trimmed to 48, since
      // `set` throws when a part runs past the end of `head`.
      const part = value.subarray(0, FILE_PEEK_BYTES - length);
      head.set(part, length);
      length += part.length;
    }
    // Ends the rest of the download. If that fails, the bytes already read still count.
    await reader?.cancel().catch(() => {});
    return head.subarray(0, length);
  } finally {
    // Cleared only here, so the 15 seconds cover reading the body as well as waiting for the
    // response.
    clearTimeout(timer);
  }
}
