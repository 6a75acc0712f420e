import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';
import { showAlert } from '@/platform/alert';

import { instructionsDraft } from './instructions-draft';

vi.mock('@/auth/signed-in-user', () => ({ signedInUserId: () => 'ann' }));
vi.mock('@/platform/alert', async (original) => ({ ...(await original<object>()), showAlert: vi.fn() }));

type Save = { text: string; succeed: () => Promise<void>; fail: () => Promise<void> };

let stored = 'Be kind.';
let saves: Save[] = [];

/** Its saves end when a test says so. A text that is stored is known to the client at once. */
const client = {
  query: async () => ({ instructions: stored }),
  watchQuery: () => ({ localQueryResult: () => ({ instructions: stored }) }),
  mutation: (_: unknown, { instructions: text }: { instructions: string }) =>
    new Promise<void>((resolve, reject) => {
      const settle = async (end: () => void) => {
        end();
        await vi.advanceTimersByTimeAsync(0);
      };
      saves.push({ text, succeed: () => settle(resolve), fail: () => settle(() => reject(new Error('The disk is full.'))) });
    }),
} as unknown as ConvexReactClient;

const open = () => {
  const draft = instructionsDraft(client, 'garden', stored);
  return { draft, close: draft.show() };
};
const sent = () => saves.map(({ text }) => text);

beforeEach(() => {
  vi.useFakeTimers();
  stored = 'Be kind.';
  saves = [];
});
afterEach(() => {
  forgetUser();
  vi.useRealTimers();
  vi.mocked(showAlert).mockClear();
});

test('a pause saves, one save after the other, and only what differs', async () => {
  const { draft } = open();
  draft.type('Be kind.\n\n');
  vi.advanceTimersByTime(800);
  draft.type('Be brief');
  vi.advanceTimersByTime(799);
  expect(sent()).toEqual([]);
  vi.advanceTimersByTime(1);
  draft.type('Be brief.');
  draft.flush();
  expect(sent()).toEqual(['Be brief']);
  stored = 'Be brief';
  await saves[0]!.succeed();
  expect(sent()).toEqual(['Be brief', 'Be brief.']);
  stored = 'Be brief.';
  await saves[1]!.succeed();
  expect(draft.status.get()).toEqual({ kind: 'saved' });
});

test('what was typed back during a save is stored too', async () => {
  const { draft } = open();
  draft.type('Be brief.');
  draft.flush();
  draft.type('Be kind.');
  vi.advanceTimersByTime(800);
  stored = 'Be brief.';
  await saves[0]!.succeed();
  expect(sent()).toEqual(['Be brief.', 'Be kind.']);
});

test('a text that could not be saved is there when its field opens again', async () => {
  const first = open();
  first.draft.type('A long text.');
  first.draft.flush();
  first.close();
  await saves[0]!.fail();
  expect(sent()).toEqual(['A long text.']);
  expect(showAlert).toHaveBeenCalledWith('Couldn’t save the instructions', 'The disk is full.');

  const second = open();
  expect(second.draft.text.get()).toBe('A long text.');
  expect(second.draft.status.get()).toMatchObject({ kind: 'failed' });
  second.draft.flush();
  stored = 'A long text.';
  await saves[1]!.succeed();
  second.close();
  stored = 'From elsewhere.';
  expect(open().draft.text.get()).toBe('From elsewhere.');
});

test('the text of another device is taken over, but never over unsaved words', async () => {
  const { draft } = open();
  stored = 'From elsewhere.';
  draft.follow();
  expect(draft.text.get()).toBe('From elsewhere.');

  // It comes after ours, before our save is known to have ended.
  draft.type('From here.');
  draft.flush();
  stored = 'From elsewhere again.';
  draft.follow();
  expect(draft.text.get()).toBe('From here.');
  await saves[0]!.succeed();
  expect(draft.text.get()).toBe('From elsewhere again.');

  draft.type('Unsaved.');
  stored = 'Newer.';
  draft.follow();
  expect(draft.text.get()).toBe('Unsaved.');
});

const ASKS = ['Keep what you wrote?', expect.any(String), expect.any(Array)] as const;

test.each([
  ['nobody changed them', 'Be kind.', undefined, ['A long text.']],
  ['they had arrived', 'A long text.', undefined, []],
  ['another device changed them, and this text stays', 'Newer.', 'Keep mine', ['A long text.']],
  ['another device changed them, and that text stays', 'Newer.', 'Use the other text', []],
])('instructions that were on their way when the app closed are saved by the next run: %s', async (_, now, choice, saved) => {
  const before = open();
  before.draft.type('A long text.');
  before.draft.flush();

  // The app starts anew.
  vi.resetModules();
  stored = now;
  saves = [];
  const next = await import('./instructions-draft');
  await next.saveKeptInstructions(client);
  const draft = next.instructionsDraft(client, 'garden', stored);
  draft.show();
  const { showAlert: ask } = await import('@/platform/alert');
  if (choice) {
    expect(ask).toHaveBeenLastCalledWith(...ASKS);
    expect(sent()).toEqual([]);
    vi.mocked(ask).mock.lastCall![2]!.find(({ text }) => text === choice)!.onPress!();
  } else expect(ask).not.toHaveBeenCalled();
  expect(sent()).toEqual(saved);
  expect(draft.text.get()).toBe(saved[0] ?? now);
});

test('nothing of one person reaches the next', async () => {
  const { draft, close } = open();
  draft.type('Mine.');
  forgetUser();
  close();
  vi.advanceTimersByTime(800);
  expect(sent()).toEqual([]);
  expect(open().draft.text.get()).toBe('Be kind.');
});
