/*
 * Follows the last 40 lines of a document or an HTML page and turns the answer into a BodyTail.
 * Both queries run in each render, as hooks must, but the one that doesn't fit the source gets
 * null for its arguments.
 */
import { useMemo } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { threadApi } from '@/foundation/backend/thread-api';
import { list, number, record, text } from '@/foundation/readers';

import type { BodyTail } from './roll-book';

const TAIL_LINES = 40;

export interface BodySource {
  kind: 'document' | 'html';
  id: string;
}

/** Follows the last lines of a text that is being written. Undefined while they are not known, null when they can't be read. */
export function useBodyTail(source: BodySource | null): BodyTail | null | undefined {
  const id = source?.id || null;
  const isPage = source?.kind === 'html';
  const page = useLiveQuery(threadApi.html.getHtmlTail, isPage && id ? { htmlId: id, lines: TAIL_LINES } : null);
  const document = useLiveQuery(threadApi.documents.getDocumentTail, !isPage && id ? { documentId: id, lines: TAIL_LINES } : null);
  const answer = isPage ? page : document;
  return useMemo(() => (answer === undefined ? undefined : readTail(answer)), [answer]);
}

function readTail(answer: unknown): BodyTail | null {
  const fields = answer instanceof Error ? undefined : record(answer);
  // A line that can't be read as text becomes an empty one, so the lines after it keep their
  // numbers.
  const lines = list(fields?.lines)?.map((line) => text(line) ?? '');
  // takeTail finds the first line's number as total minus lines.length, so a total below the count
  // would make it negative.
  return lines ? { total: Math.max(number(fields?.total) ?? 0, lines.length), lines } : null;
}
