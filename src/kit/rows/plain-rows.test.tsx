import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';

import { PageLateWords } from './page-late-words';
import { LoadingRow } from './plain-rows';

const late = vi.hoisted(() => ({ words: null as string | null }));

vi.mock('@/foundation/backend/use-late-words', () => ({ useLateWords: (isWaiting = true) => (isWaiting ? late.words : null) }));

const said = vi.hoisted(() => vi.fn<(words: string) => void>());
vi.mock('@/platform/read-out', () => ({ sayAloud: (words: string) => said(words) }));

afterEach(() => {
  cleanup();
  said.mockClear();
});

it.each([
  ['spins', null, null, null],
  ['says that the connection is missing', 'No connection', null, 'No connection'],
  ['says what else keeps it', 'No connection', 'Out of reach', 'Out of reach'],
])('while a list loads, it %s and nothing else', async (_, missing, problem, words) => {
  late.words = missing;
  render(<LoadingRow problem={problem} />);
  expect(screen.queryAllByText(words ?? /./)).toHaveLength(words ? 1 : 0);
  expect(screen.queryAllByLabelText('Loading')).toHaveLength(words ? 0 : 1);
  await vi.waitFor(() => expect(said.mock.calls).toEqual(words ? [[words]] : []));
});

it('says on each page only once that the connection is missing', () => {
  late.words = 'No connection';
  const page = (hasFirst: boolean) => (
    <PageLateWords>
      {hasFirst && <LoadingRow />}
      <LoadingRow />
    </PageLateWords>
  );
  const { rerender } = render(page(true));
  expect(screen.getAllByText('No connection')).toHaveLength(1);
  expect(screen.getAllByLabelText('Loading')).toHaveLength(1);
  rerender(page(false));
  expect(screen.getAllByText('No connection')).toHaveLength(1);
});

it('says it beside a list that something else keeps', async () => {
  late.words = 'No connection';
  render(
    <PageLateWords>
      <LoadingRow problem="Out of reach" />
      <LoadingRow />
    </PageLateWords>,
  );
  await vi.waitFor(() => expect(said.mock.calls).toEqual([['Out of reach'], ['No connection']]));
});
