/*
 * Runs the text swap on a fake clock and reads from the page which words are there, the new ones
 * first and then those still fading out. Each case looks twice: right after the last change, and
 * once the old words have had time to go.
 */
import { act, render } from '@testing-library/react';
import { afterEach, beforeAll, expect, it, vi } from 'vitest';

import { SwapText } from './swap-text';

const phone = vi.hoisted(() => ({ reducesMotion: false }));
vi.mock('@/foundation/reduced-motion', () => ({ useReducedMotion: () => phone.reducesMotion }));

beforeAll(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterEach(() => {
  phone.reducesMotion = false;
});

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

/** Shows one text after the other, and gives what can then be read: the new words, and those still leaving. */
async function swap(texts: readonly string[], pause = 30) {
  const [first = '', ...others] = texts;
  const { container, rerender } = render(<SwapText text={first} />);
  for (const text of others) {
    // The pause of 30 ms is shorter than the 160 ms fade, so each change comes while the words
    // before it are still leaving.
    await pass(pause);
    rerender(<SwapText text={text} />);
  }
  // React Native's texts carry a dir attribute on the web. The zero-width space that holds an
  // empty line open is taken out, so such a line reads as ''.
  return () => [...container.querySelectorAll('[dir]')].map((text) => text.textContent?.replace('\u200B', ''));
}

it.each([
  ['the old words leave over the new ones', ['A', 'B'], ['B', 'A']],
  ['only the last old words are still leaving', ['A', 'B', 'C', 'D'], ['D', 'C']],
  ['nothing leaves an empty line', ['', 'A'], ['A']],
  ['an empty line is left', ['A', ''], ['', 'A']],
])('%s', async (_case, texts, expected) => {
  const read = await swap(texts);
  expect(read()).toEqual(expected);
  // Outlasts the 160 ms in which old words fade out.
  await pass(180);
  expect(read()).toEqual(expected.slice(0, 1));
});

it('changes at once while motion is reduced', async () => {
  phone.reducesMotion = true;
  expect((await swap(['A', 'B']))()).toEqual(['B']);
});
