/*
 * Gathers the diff of a pull request from the relay page by page and joins the pages into one
 * text. readPullPatch hands each page's cursor to the next readPullPage call, with a newly asked
 * ticket, until no cursor comes back or a limit is met. Undefined means that the relay doesn't
 * know this call. Any other failure throws, and the pages read before it are lost with it.
 */
import { filesAddressOf } from '@/code/relay/fetch-project';
import type { Ticket } from '@/code/relay/ticket';
import { bailIfAborted } from '@/foundation/calling-off';
import { compact, text } from '@/foundation/readers';

import { placeFields, type CardRef } from '../records/calls';
import { fieldsOf } from '../records/wire';

export interface PatchPage {
  /** As git writes it. */
  patch: string;
  /** Changes are missing here. */
  truncated: boolean;
  nextCursor?: string;
}

export interface WholePatch {
  patch: string;
  /** Not all of it was read. */
  clipped: boolean;
}

const LONGEST = 4_000_000;
const MOST_CURSORS = 7;

const BUSY = 429;
/** A relay from before there were patches. */
const UNKNOWN = [404, 426];

/** Asks the computer for a page of changes. Undefined when the relay has no such thing. */
export async function readPullPage(
  { url, ticket }: Ticket,
  ref: CardRef,
  cursor: string | undefined,
  signal: AbortSignal,
  fetchPage: typeof fetch = fetch,
): Promise<PatchPage | undefined> {
  const address = filesAddressOf(url)?.replace(/files$/, 'pull-diff');
  if (!address) throw new Error('Couldn’t reach the relay.');
  const answer = await fetchPage(address, {
    method: 'POST',
    signal,
    headers: { 'Content-Type': 'application/json', 'Korvu-Ticket': ticket },
    body: JSON.stringify({ ...placeFields(ref), cursor }),
  });
  // Counts for the first page only: a relay that has handed out a cursor knows the call, so the
  // same status later is an error.
  if (cursor === undefined && UNKNOWN.includes(answer.status)) return undefined;
  if (answer.status === BUSY) throw new Error('Your computer is busy. Try again in a moment.');
  if (!answer.ok) throw new Error('Couldn’t load these files from the host.');

  const page = fieldsOf(await answer.json());
  if (typeof page?.patch !== 'string') throw new Error('The host didn’t return a diff.');
  const next = text(page.nextCursor);
  // A host that repeats the cursor it was sent would give the same page for ever. The page is kept
  // but marked as truncated, and its cursor is dropped.
  const isStuck = cursor !== undefined && next === cursor;
  return compact({
    patch: page.patch,
    truncated: Boolean(page.truncated) || isStuck,
    nextCursor: isStuck ? undefined : next,
  });
}

/** All pages in one, as far as a phone can take them. */
export async function readPullPatch(
  getTicket: () => Promise<Ticket>,
  ref: CardRef,
  signal: AbortSignal,
  fetchPage?: typeof fetch,
): Promise<WholePatch | undefined> {
  const seen = new Set<string>();
  let cursor: string | undefined;
  let patch = '';
  for (;;) {
    bailIfAborted(signal);
    const page = await readPullPage(await getTicket(), ref, cursor, signal, fetchPage);
    if (!page) return undefined;
    // The first page is taken whatever its length. A later one that would pass the limit is left
    // out whole, never cut.
    if (patch && patch.length + page.patch.length > LONGEST) return { patch, clipped: true };
    if (patch && !patch.endsWith('\n')) patch += '\n';
    patch += page.patch;

    cursor = page.nextCursor;
    if (cursor === undefined) return { patch, clipped: page.truncated };
    // The cursor of an eighth page finds seven in the set and ends the reading. The set also stops
    // cursors that go round, such as a, b, a.
    if (seen.has(cursor) || seen.size === MOST_CURSORS || patch.length >= LONGEST) return { patch, clipped: true };
    seen.add(cursor);
  }
}
