/*
 * Runs the hooks that give a thread's rows and its live reply against a test backend, as a screen
 * would. One client sends messages and reads what is stored, while the screen has a client of its
 * own, so what it shows has to come through the backend, the phone's copy or the sends under way.
 * `open` notes the reply's text at every drawing, which lets a test judge what was shown in
 * between and not just the end.
 */
import { cleanup, renderHook, waitFor } from '@testing-library/react';
import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { api } from '@/foundation/backend/api';
import { deleteEveryKeptFile } from '@/foundation/kept-files';
import { forgetKeptValues, keepValue } from '@/foundation/kept-values';
import { lockedStreamOf } from '@/locked/locked-streams';
import { clearLockedTurn, showLockedTurn } from '@/locked/locked-turns';
import { beginSend, pendingSendsOf, settleSend } from '@/thread-data/chat-book';
import { lastReplyRow, type AssistantRow } from '@/thread-data/drawn-rows';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { withBackend } from '../../tests/backend-provider';
import { say } from '../../tests/say';
import { forgetKeptTranscripts, hasKeptTranscript } from './kept-transcripts';
import { useLiveReply, useStreamBody } from './live-reply';
import { useThreadRows } from './use-thread-rows';

// Both ways of asking for the user give the same id, under which the tests also look for kept
// transcripts. The id is written out twice because vi.mock is hoisted above the constants of the
// file.
vi.mock('@clerk/expo', () => ({
  useAuth: () => ({ userId: 'ana' }),
  getClerkInstance: () => ({ user: { id: 'ana' } }),
}));

/**
 * Hooks can't be called conditionally, so useLiveReply gets this row while there is no reply.
 */
const NO_REPLY: AssistantRow = {
  key: '',
  message: { id: '', role: 'assistant', content: '', createdAt: 0, phases: [] },
  streamId: null,
};

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
beforeEach(async () => {
  service = await startTestBackend(functions);
  service.backend.setPace(20);
  client = service.reactClient('ana');
});
afterEach(async () => {
  // Screens are unmounted before their backend closes. What is kept for 'ana' has to go too, as
  // the next test uses the same id.
  cleanup();
  await service.close();
  forgetKeptTranscripts();
  forgetKeptValues();
  deleteEveryKeptFile();
});

/** A screen that shows a chat, and everything that it showed of the last reply. */
function open(threadId: string | null, { mayDraw = true, chatKey = `thread:${threadId}` } = {}) {
  const texts: string[] = [];
  const screen = renderHook(
    (props: { threadId: string | null; mayDraw: boolean }) => {
      // The chat key stays fixed while the thread id comes in by props, so a new chat can get its
      // thread without becoming another chat.
      const state = useThreadRows(chatKey, props.threadId, props.mayDraw);
      const rows = state.state === 'ready' ? state.rows : [];
      const reply = lastReplyRow(rows);
      const last = useLiveReply(reply ?? NO_REPLY);
      if (reply) texts.push(last.content);
      return { state, rows, last };
    },
    { wrapper: withBackend(service.reactClient()), initialProps: { threadId, mayDraw } },
  );
  return { ...screen, texts };
}

const bodyOf = async (streamId: string) =>
  ((await client.query(api.messages.getStreamBody, { streamId })) as { text: string }).text;

it('opens in the midst of a reply with all of its text, and follows it to the end', async () => {
  const { threadId, streamId } = await say(client, 'show long');
  // Enough text has to be stored first, or the screen would open at the start of the reply and not
  // in its midst.
  await waitFor(async () => expect((await bodyOf(streamId)).length).toBeGreaterThan(300));
  // The text has to hold still while the first drawing is compared with what is stored.
  service.backend.setPace(0);

  const { result, texts } = open(threadId);
  await waitFor(() => expect(texts.length).toBeGreaterThan(0));
  // The client may answer from what it knew a moment ago.
  await waitFor(async () => expect(texts[0]).toBe(await bodyOf(streamId)));
  const [asked] = result.current.rows;
  service.backend.setPace(50);
  await waitFor(() => expect(result.current.last).toMatchObject({ status: 'complete' }));
  // No drawing may take back words: each text begins with the one before it, and the first is
  // compared with an empty string.
  expect(texts.every((text, index) => text.startsWith(texts[index - 1] ?? ''))).toBe(true);
  expect(texts.at(-1)).toBe(await bodyOf(streamId));
  // The same object, not an equal one: a memoized row isn't drawn again while the reply below it
  // grows.
  expect(result.current.rows[0]).toBe(asked);
});

it('draws nothing for text that comes with the next drawing', async () => {
  const { streamId } = await say(client, 'show long');
  const arrived: string[] = [];
  // `push` returns the new length, so the first text is declined and has to be drawn. Later ones
  // are taken, and cause no drawing of their own.
  const takes = (text: string) => arrived.push(text) > 1;
  let drawings = 0;
  const useCounted = () => {
    drawings += 1;
    return useStreamBody(streamId, takes);
  };
  const { result, rerender } = renderHook(useCounted, { wrapper: withBackend(service.reactClient()) });
  await waitFor(() => expect(result.current).toMatchObject({ text: arrived[0] }));
  const before = drawings;
  await waitFor(() => expect(arrived.length).toBeGreaterThan(5));
  expect(drawings).toBe(before);
  rerender();
  // A drawing that happens for another reason still gets the newest text.
  expect(result.current).toMatchObject({ text: arrived.at(-1) });
});

it('goes on showing the words of a locked reply that another device has stopped, until they are stored', () => {
  showLockedTurn('r', 'The tow');
  const row: AssistantRow = { ...NO_REPLY, message: { ...NO_REPLY.message, id: 'r', status: 'stopped' }, streamId: lockedStreamOf('r') };
  const { result } = renderHook(() => useLiveReply(row), { wrapper: withBackend(service.reactClient()) });
  expect(result.current).toMatchObject({ status: 'stopped', content: 'The tow' });
  // This turn lives outside the screen and isn't among the things that afterEach clears.
  clearLockedTurn('r');
});

it('keeps the rows of a message being sent when the backend has them', async () => {
  const { result, rerender } = open(null, { chatKey: 'new:1' });
  const { localId, replyLocalId } = beginSend('new:1', { text: 'echo hello', attachments: [] });
  const turn = await say(client, 'echo hello');
  settleSend('new:1', localId, turn);
  // The thread id arrives after the send is settled, under the same chat key. The rows keep their
  // local ids as keys, so React updates them in place and doesn't mount them anew.
  rerender({ threadId: turn.threadId, mayDraw: true });
  await waitFor(() => expect(result.current.last).toMatchObject({ status: 'complete', content: 'hello' }));
  expect(result.current.rows.map(({ key, pending }) => [key, pending])).toEqual([
    [localId, undefined],
    [replyLocalId, undefined],
  ]);
  expect(pendingSendsOf('new:1')).toEqual([]);
});

it('shows the phone’s copy until the backend answers, once the page may draw', async () => {
  const { threadId } = await say(client, 'echo hello');
  keepValue('threads', 'ana', [{ id: threadId, title: '', createdAt: 1, updatedAt: 1, locked: false }]);
  // This first screen is there to have the copy written, which happens in an effect once live rows
  // have come.
  const first = open(threadId);
  await waitFor(() => expect(hasKeptTranscript('ana', threadId)).toBe(true));
  first.unmount();

  // Holds the backend's answer back, so that the copy is what the second screen has to go by.
  service.backend.switches.setDelay(300);
  const { result, rerender } = open(threadId, { mayDraw: false });
  expect(result.current.state).toEqual({ state: 'kept' });
  rerender({ threadId, mayDraw: true });
  // Checked without waiting: the copy is read during the drawing itself.
  expect(result.current.state).toMatchObject({ state: 'ready', fromCopy: true });
  const shown = result.current.rows;
  expect(shown.at(-1)?.message.content).toBe('hello');
  await waitFor(() => expect(result.current.state).toMatchObject({ fromCopy: false }));
  // Live rows with the same content leave the array as it was, so the change from copy to backend
  // can't be noticed.
  expect(result.current.rows).toBe(shown);
});

it('tells of a thread that is not there', async () => {
  const { result } = open('gone');
  expect(result.current.state.state).toBe('loading');
  await waitFor(() => expect(result.current.state.state).toBe('error'));
});
