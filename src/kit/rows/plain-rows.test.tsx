import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';

import { LoadingRow } from './plain-rows';

const late = vi.hoisted(() => ({ words: null as string | null }));

vi.mock('@/foundation/backend/use-late-words', () => ({ useLateWords: () => late.words }));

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
