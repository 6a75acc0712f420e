import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';

import { PageLateWords } from './page-late-words';
import { LoadingRow } from './plain-rows';

const late = vi.hoisted(() => ({ words: null as string | null }));

vi.mock('@/foundation/backend/use-late-words', () => ({ useLateWords: (isWaiting = true) => (isWaiting ? late.words : null) }));

afterEach(cleanup);

it.each([
  ['spins', null, null, null],
  ['says that the connection is missing', 'No connection', null, 'No connection'],
  ['says what else keeps it', 'No connection', 'Out of reach', 'Out of reach'],
])('while a list loads, it %s and nothing else', (_, missing, problem, said) => {
  late.words = missing;
  render(<LoadingRow problem={problem} />);
  expect(screen.queryByRole('alert')?.textContent ?? null).toBe(said);
  expect(screen.queryAllByLabelText('Loading')).toHaveLength(said ? 0 : 1);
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
  expect(screen.getAllByRole('alert')).toHaveLength(1);
  expect(screen.getAllByLabelText('Loading')).toHaveLength(1);
  rerender(page(false));
  expect(screen.getAllByRole('alert')).toHaveLength(1);
});

it('says it beside a list that something else keeps', () => {
  late.words = 'No connection';
  render(
    <PageLateWords>
      <LoadingRow problem="Out of reach" />
      <LoadingRow />
    </PageLateWords>,
  );
  expect(screen.getAllByRole('alert').map(({ textContent }) => textContent)).toEqual(['Out of reach', 'No connection']);
});
