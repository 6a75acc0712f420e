import { act, fireEvent, render, renderHook, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { tellShut, useShownThread } from '@/app-state/closing-with-lock';
import type { Phase } from '@/message/phases';

import { SourcesViewerHost } from './sources-viewer-host';
import { StepRun } from './step-run';

const thought: Phase = { kind: 'thought', durationMs: 3000, text: 'The near one first.' };
const search: Phase = { kind: 'search', sources: 1, query: 'tides', items: [{ url: 'https://www.a.example/x', title: 'Tides' }] };
const searching: Phase = { kind: 'search', sources: 0, pending: true };
const fetching: Phase = { kind: 'fetch', sources: 0, pending: true };

const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms));
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const isExpanded = (name: string) => screen.getByRole('button', { name }).getAttribute('aria-expanded');

it('keeps its row from the first wait to the end, and closes when the work is over', () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  const run = (phases: Phase[], live = true) => <StepRun phases={phases} live={live} activity={live ? phases.at(-1) : undefined} />;
  const { rerender } = render(run([]));
  const row = screen.getByLabelText('Waiting for a reply');

  rerender(run([thought, searching]));
  wait(0);
  press('Searching the web');
  expect(isExpanded('Searching the web')).toBe('true');
  // A line stays until it can be read.
  rerender(run([thought, search, fetching]));
  wait(1499);
  expect(screen.getByRole('button', { name: 'Searching the web' })).toBeTruthy();
  wait(1);
  expect(isExpanded('Reading sources')).toBe('true');

  rerender(run([thought, search], false));
  const sum = screen.getByRole('button', { name: 'Thought for 3 seconds and searched the web' });
  expect(sum.getAttribute('aria-expanded')).toBe('false');
  expect(row.isConnected && row.contains(sum)).toBe(true);
  vi.useRealTimers();
});

it('wakes from its rest for a step under way, not for one that joins it done', () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  const run = (phases: Phase[], live = true) => <StepRun phases={phases} live={live} activity={live ? phases.at(-1) : undefined} />;
  const chart: Phase = { kind: 'chart' };
  const { rerender } = render(run([thought, searching]));
  rerender(run([thought, search], false));
  wait(100);

  rerender(run([thought, search, chart]));
  wait(300);
  expect(screen.getByRole('button', { name: 'Searched the web and drew a chart' })).toBeTruthy();
  // Unless it is all that happens.
  wait(300);
  expect(screen.getByRole('button', { name: 'Drew a chart' })).toBeTruthy();

  rerender(run([thought, search, chart], false));
  wait(100);
  rerender(run([thought, search, chart, fetching]));
  expect(screen.getByRole('button', { name: 'Reading sources' })).toBeTruthy();
  vi.useRealTimers();
});

it('opens the pages of a single search, again and again', () => {
  vi.useFakeTimers();
  const reply = (hasRow: boolean) => (
    <>
      {hasRow && <StepRun phases={[search]} live={false} />}
      <SourcesViewerHost />
    </>
  );
  const { rerender } = render(reply(true));
  const look = () => {
    press('Searched the web');
    expect(screen.getByRole('link', { name: 'Tides' }).textContent).toContain('a.example');
    expect(screen.getByText('“tides”')).toBeTruthy();
    press('Close');
    wait(1000);
    expect(screen.queryByRole('link')).toBeNull();
  };
  look();
  look();
  // The row folds away when its reply ends, under whoever reads.
  press('Searched the web');
  rerender(reply(false));
  wait(1000);
  expect(screen.getByRole('link', { name: 'Tides' })).toBeTruthy();
  // What a locked thread has looked for is nobody else's business.
  renderHook(() => useShownThread('t', true));
  act(() => tellShut('t'));
  wait(1000);
  expect(screen.queryByRole('link')).toBeNull();
  vi.useRealTimers();
});

it('shows thoughts in a row as one, with their words', () => {
  render(<StepRun phases={[thought, { ...thought, text: ' ' }]} live={false} />);
  press('Thought for 6 seconds');
  expect(screen.getByText('The near one first.')).toBeTruthy();
});
