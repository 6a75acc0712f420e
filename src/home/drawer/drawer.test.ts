import { expect, it, vi } from 'vitest';

import { PAGE } from '@/app-state/shell-geometry';
import { createDrawer } from './drawer';
import { pullFeedback } from './pull-feedback';
import { pageAfter, turnsIntoChat } from './release';

it.each<[string, number[], (string | null)[]]>([
  ['crosses the threshold twice', [90, 101, 99, 100], ['commit', 'soft', 'commit']],
  ['jumps over several teeth at once', [0, 60], ['soft']],
  ['reaches the firm teeth', [60, 67, 78, 79], ['firm', null, 'firm']],
  ['moves back', [60, 20, 30], [null, null]],
  ['stays beyond the threshold', [101, 130], [null]],
])('a pull that %s', (_, moves, cues) => {
  expect(moves.slice(1).map((to, index) => pullFeedback(moves[index]!, to, 100))).toEqual(cues);
});

it.each([
  ['far enough', 30, 0, true],
  ['short', 29, 0, false],
  ['flung', 29, 800, true],
  ['flung, but hardly begun', 20, 5000, false],
  ['not there', 0, 5000, false],
])('a pull that is %s turns into a new chat or not', (_, pull, speed, turns) => {
  expect(turnsIntoChat(pull, 100, speed)).toBe(turns);
});

it.each([
  ['34% of the way', 1, 0.66, 0, PAGE.chat],
  ['36% of the way', 1, 0.64, 0, PAGE.threads],
  ['36% of the way back', 0, 0.36, 0, PAGE.chat],
  ['a flick', 1, 0.95, 381, PAGE.threads],
  ['a flick back', 0.4, 0.3, -381, PAGE.chat],
  ['a little, begun halfway', 0.5, 0.3, 0, PAGE.chat],
])('the drawer after %s', (_, start, progress, speed, page) => {
  expect(pageAfter(start, progress, speed)).toBe(page);
});

it('two fingers on a trackpad slide the list, and pull no new chat over what is read', () => {
  const events = { onPage: vi.fn(), onSettle: vi.fn(), onPullCommit: vi.fn(), onPullRelease: vi.fn(), onLeave: vi.fn() };
  const { frame, pull, progress, swipe } = createDrawer(events);
  frame.set({ width: 500, travel: 400, dockedEdge: null, canPull: true });
  swipe.onStart(250);
  swipe.onMove(-200);
  expect(pull.get()).toBe(0);
  swipe.onMove(200);
  expect(progress.get()).toBe(0.5);
});

it.each([
  ['that the browser takes to scroll with moves nothing', false, PAGE.chat],
  ['of a single move brings the list', true, PAGE.threads],
])('a drag %s', (_, isLetGo, page) => {
  const events = { onPage: vi.fn(), onSettle: vi.fn(), onPullCommit: vi.fn(), onPullRelease: vi.fn(), onLeave: vi.fn() };
  const { frame, headed, progress, gesture } = createDrawer(events);
  frame.set({ width: 500, travel: 400, dockedEdge: null, canPull: true });
  const at = (absoluteX: number) => ({ absoluteX, absoluteY: 300, translationX: 0 }) as never;
  const { onBegin, onStart, onUpdate, onEnd } = gesture.handlers;
  onBegin?.(at(100));
  onStart?.(at(400));
  onUpdate?.(at(400));
  expect(progress.get()).toBe(PAGE.chat);
  onEnd?.(at(400), isLetGo);
  expect(headed.get()).toBe(page);
});
