/*
 * Renders the hook on a text far over the length that is read at once, then waits until the joined
 * `raw` sources equal the whole text.
 */
import { renderHook, waitFor } from '@testing-library/react';
import type { Tokens } from 'marked';
import { expect, it } from 'vitest';

import { useBlocksInSteps } from './use-blocks-in-steps';

it('begins with the first blocks of a long text and goes on to all of it', async () => {
  // The list item holds a fence with a blank line inside, a place where a cut between passages
  // would break the block.
  const part = '## Part\n\nSome [words][w] here.\n\n- one\n\n  ```\n  code\n\n  more\n  ```\n- two\n\n';
  const text = `${part.repeat(900)}[w]: https://example.com`;
  const { result } = renderHook(() => useBlocksInSteps(text));
  const source = () => result.current.blocks.map(({ raw }) => raw).join('');
  expect(source().length).toBeLessThan(text.length / 4);
  expect(text.startsWith(source())).toBe(true);

  const [first] = result.current.blocks;
  await waitFor(() => expect(source()).toBe(text));
  // Later steps append to the first blocks and keep those objects.
  expect(result.current.blocks[0]).toBe(first);
  const paragraphs = result.current.blocks.filter(({ type }) => type === 'paragraph') as Tokens.Paragraph[];
  expect(paragraphs.filter(({ tokens }) => tokens.some(({ type }) => type === 'link'))).toHaveLength(900);
});
