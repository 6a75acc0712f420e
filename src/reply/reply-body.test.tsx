import { act, render, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { beforeAll, expect, test, vi } from 'vitest';

import type { Phase } from '@/message/phases';

import { ReplyBody } from './reply-body';

/** The ids of the texts that were drawn, and each box around one, in order. */
const drawn = vi.hoisted((): string[] => []);

vi.mock('@clerk/expo', () => ({}));
vi.mock('expo-router', () => ({}));
vi.mock('@/prose/reply-prose', () => ({
  Prose({ id, text }: { id: string; text: string }) {
    drawn.push(id);
    return text;
  },
}));

const fields = vi.hoisted(() => new Map<number, object>());
vi.mock('@/secure/fields-provider', () => ({ useMessageFields: () => fields }));
vi.mock('@/secure/secure-field', () => ({ SecureField: () => 'A field' }));

vi.mock('@/controls/collapsible', async (load) => {
  const { Collapsible, ...others } = await load<typeof import('@/controls/collapsible')>();
  const Counted = (props: ComponentProps<typeof Collapsible>) => {
    drawn.push('box');
    return <Collapsible {...props} />;
  };
  return { ...others, Collapsible: Counted };
});

const search = (contentOffset: number): Phase => ({ kind: 'search', contentOffset, sources: 0 });

const WORK = 'Let me see. ';
const REPLY = {
  messageId: 'm',
  threadId: null,
  content: `${WORK}The answer`,
  phases: [search(0), search(WORK.length)],
  live: true,
  writing: true,
  caughtUp: false,
  pace: 'calm',
  status: 'streaming',
} satisfies ComponentProps<typeof ReplyBody>;
const DONE = { live: false, writing: false, caughtUp: true, status: 'complete', durationMs: 12_000 };

beforeAll(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'requestAnimationFrame', 'performance', 'Date'] });
});

const pass = async (ms: number) => {
  for (let passed = 0; passed < ms; passed += 16) await act(() => vi.advanceTimersByTimeAsync(16));
};

test('only the growing words of a reply are drawn again', () => {
  const { rerender } = render(<ReplyBody {...REPLY} />);
  drawn.length = 0;
  rerender(<ReplyBody {...REPLY} content={`${REPLY.content} grows`} />);
  expect(drawn).toEqual([`m:${WORK.length}`]);
});

test('work that was seen folds away in place, and that of an old reply is not there at all', async () => {
  const { rerender, unmount } = render(<ReplyBody {...REPLY} />);
  expect(screen.queryByText(/for 12s/)).toBeNull();
  rerender(<ReplyBody {...REPLY} {...DONE} />);
  expect(screen.getByText('Let me see.')).toBeTruthy();
  await pass(400);
  expect(screen.queryByText('Let me see.')).toBeNull();
  const row = screen.getByText(/for 12s/).textContent;
  expect(screen.getByText('The answer')).toBeTruthy();
  unmount();

  render(<ReplyBody {...REPLY} {...DONE} />);
  expect(screen.queryByText('Let me see.')).toBeNull();
  expect(screen.getByText(/for 12s/).textContent).toBe(row);
});

test('a reply that is written anew is seen at work again', () => {
  const { rerender } = render(<ReplyBody {...REPLY} {...DONE} />);
  rerender(<ReplyBody {...REPLY} content="" phases={[]} writing={false} status="thinking" />);
  rerender(<ReplyBody {...REPLY} />);
  rerender(<ReplyBody {...REPLY} {...DONE} />);
  expect(screen.getByText('Let me see.')).toBeTruthy();
});

test('a file that a reply hands over stands under its words', () => {
  const file = { name: 'stages.csv', url: 'https://files.example/stages.csv', size: 90, type: 'text/csv' };
  render(<ReplyBody {...REPLY} {...DONE} phases={[{ kind: 'presented', files: [file] }]} />);
  expect(screen.getByText('stages.csv')).toBeTruthy();
});

test('what stays under the work that is put away moves up with it, and not in a jump', async () => {
  const plan: Phase = { kind: 'plan', contentOffset: WORK.length, steps: [{ title: 'Look' }], current: 0 };
  const phases = [search(0), plan, search(WORK.length)];
  const { rerender } = render(<ReplyBody {...REPLY} phases={phases} />);
  const gap = () => {
    let view: HTMLElement | null = screen.getByText(/^(Step|Finished) 1/);
    while (view && !view.style.marginTop) view = view.parentElement;
    return parseFloat(view?.style.marginTop ?? '');
  };
  expect(gap()).toBe(16);
  rerender(<ReplyBody {...REPLY} {...DONE} phases={phases} />);
  await pass(64);
  expect(gap()).toBeGreaterThan(0);
  expect(gap()).toBeLessThan(16);
  await pass(400);
  expect(gap()).toBe(0);
});

test('a field for something private waits for the words before it, and then stays', () => {
  fields.set(REPLY.phases.length, { ask: { id: 'ask' }, outcome: 'open' });
  const { rerender } = render(<ReplyBody {...REPLY} />);
  const isThere = () => screen.queryByText('A field') !== null;
  expect(isThere()).toBe(false);
  rerender(<ReplyBody {...REPLY} caughtUp />);
  expect(isThere()).toBe(true);
  // More words turn up before the step that the field stands for is known.
  rerender(<ReplyBody {...REPLY} />);
  expect(isThere()).toBe(true);
  fields.clear();
});
