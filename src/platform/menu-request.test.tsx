import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { menuRequest } from './menu-request.web';

it.each([
  ['a menu', 'mouse', false, 1],
  ['nothing of ours on words that are selected, for the browser can copy them', 'mouse', true, 0],
  ['a menu to fingers that rest on such words', 'touch', true, 1],
])('gives %s', (_, pointerType, isSelected, times) => {
  const open = vi.fn();
  render(<p onContextMenu={menuRequest(open).onContextMenu}>Two words</p>);
  const words = screen.getByText('Two words');
  if (isSelected) getSelection()!.selectAllChildren(words);
  else getSelection()!.removeAllRanges();
  fireEvent.pointerDown(words, { pointerType });
  fireEvent.contextMenu(words);
  expect(open).toHaveBeenCalledTimes(times);
});

it.each([
  ['opens under a finger that rests', { clientX: 104 }, false, 1],
  ['opens nothing under one that pulls', { clientX: 140 }, false, 0],
  ['waits for what a busy page has not heard yet', { clientX: 140 }, true, 0],
])('%s', async (_, moved, isLate, times) => {
  const open = vi.fn();
  Object.assign(navigator, { scheduling: { isInputPending: () => isLate } });
  const move = () => fireEvent.pointerMove(document.body, moved);
  fireEvent.pointerDown(document.body, { clientX: 100 });
  if (!isLate) move();
  menuRequest(open).onLongPress();
  if (isLate) move();
  await new Promise(requestAnimationFrame);
  expect(open).toHaveBeenCalledTimes(times);
});
