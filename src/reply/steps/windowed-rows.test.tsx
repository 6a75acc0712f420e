/*
 * Checks how the list chooses between drawing all its rows and drawing only the chunks near the
 * window. Layout is faked through the size of the window and the rectangle of every box.
 */
import { act, render, screen } from '@testing-library/react';
import { Dimensions, Text } from 'react-native';
import { expect, it, vi } from 'vitest';

import { TranscriptHostContext, type TranscriptHost } from '../transcript-host';
import { createViewport } from '../viewport';

import { WindowedRows } from './windowed-rows';

const rows = () => screen.queryAllByText(/^Row/).map((row) => Number(row.textContent?.slice(4)));

function renderRows(count: number) {
  const viewport = createViewport();
  const host = { viewport } as TranscriptHost;
  const list = <WindowedRows count={count} row={(index) => <Text>Row {index}</Text>} />;
  const { container } = render(<TranscriptHostContext value={host}>{list}</TranscriptHostContext>);
  return { viewport, chunks: [...container.children] as HTMLElement[] };
}

it('draws a short list whole', () => {
  renderRows(60);
  expect(rows()).toHaveLength(60);
});

it('draws only what is near of a long one, and keeps the height of the rest', () => {
  let scrolled = 0;
  // Each chunk is 1000 points high.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 800, scale: 1, fontScale: 1 });
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockImplementation(function (this: HTMLElement) {
    const place = [...(this.parentElement?.children ?? [])].indexOf(this);
    return new DOMRect(0, place * 1000 - scrolled, 300, 1000);
  });
  const { viewport, chunks } = renderRows(24 * 3 + 13);
  // The 85 rows make chunks of 24, 24, 24 and 13. The third begins at 2000, which is not below 2.5
  // × 800, so it keeps its guess of 24 × 34 = 816, and the last keeps 13 × 34 = 442.
  expect(chunks.map((chunk) => chunk.style.height)).toEqual(['', '', '816px', '442px']);

  scrolled = 2500;
  // The offset has to change first, because the chunks measure themselves during this call. The
  // first chunk then ends at -1500, beyond the reach of -1200.
  act(() => viewport.set(scrolled, 800));
  expect(rows()).toEqual(Array.from({ length: 24 * 2 + 13 }, (_, index) => 24 + index));
  expect(chunks[0]?.style.height).toBe('1000px');
});
