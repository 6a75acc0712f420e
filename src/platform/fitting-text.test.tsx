import { act, render } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';

import { FittingText } from './fitting-text';

afterEach(() => vi.restoreAllMocks());

it('shrinks words to their room, and sets all lines that change together before it measures one', async () => {
  const sizes = () => [...document.querySelectorAll<HTMLElement>('[dir="auto"]')].map(({ style }) => style.fontSize);
  const atReading: string[][] = [];
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(() => {
    atReading.push(sizes());
    return { width: 100 } as DOMRect;
  });
  // Each letter takes 25 points.
  vi.spyOn(Range.prototype, 'getBoundingClientRect').mockImplementation(function (this: Range) {
    return { width: 25 * this.toString().length } as DOMRect;
  });
  const lines = (words: string) => (
    <>
      {['a', 'b', 'c'].map((key) => (
        <FittingText key={key} least={0.4} style={{ fontSize: 20 }}>
          {words}
        </FittingText>
      ))}
    </>
  );

  const { rerender } = render(lines('12345678'));
  await act(async () => {});
  expect(sizes()).toEqual(['10px', '10px', '10px']);

  atReading.length = 0;
  rerender(lines('1234'));
  await act(async () => {});
  expect(sizes()).toEqual(['20px', '20px', '20px']);
  expect(atReading).toEqual(Array(3).fill(['20px', '20px', '20px']));

  rerender(lines('1'.repeat(50)));
  await act(async () => {});
  expect(sizes()).toEqual(['8px', '8px', '8px']);
});
