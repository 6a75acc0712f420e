import { expect, it, vi } from 'vitest';

import { selectsByMouse, userSelectOf } from './mouse-selection.web';

it('finds and sets what can be selected in Safari, too, which knows the style by another name', () => {
  const style = { webkitUserSelect: 'none' };
  const view = Object.defineProperty(document.createElement('div'), 'style', { value: style });
  vi.spyOn(window, 'getComputedStyle').mockReturnValue(style as CSSStyleDeclaration);
  expect(userSelectOf(view)).toBe('none');
  selectsByMouse(view);
  view.dispatchEvent(new PointerEvent('pointerover', { pointerType: 'mouse' }));
  expect(style).toEqual({ webkitUserSelect: 'text' });
});
