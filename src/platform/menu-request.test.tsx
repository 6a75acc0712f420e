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
