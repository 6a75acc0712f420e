import { renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';

import { useKeptFolders } from './use-kept-folders';

test('a project keeps its rows once it has been open, until it is gone', () => {
  const [a, b] = ['a', 'b'].map((id, order) => ({ id, name: id, order }));
  const { result, rerender } = renderHook(({ folders, folded }) => useKeptFolders(folders, new Set(folded)), {
    initialProps: { folders: [a!, b!], folded: ['b'] },
  });
  const first = result.current;
  expect([...first]).toEqual(['a']);
  rerender({ folders: [a!, b!], folded: ['a', 'b'] });
  expect(result.current).toBe(first);
  rerender({ folders: [b!], folded: [] });
  expect([...result.current]).toEqual(['b']);
});
