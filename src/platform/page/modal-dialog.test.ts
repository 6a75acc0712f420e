import { expect, it, vi } from 'vitest';

import { makeDialog, showDialog } from './modal-dialog';

it('names a menu after the button that was pressed, even if the focus stayed on another', () => {
  document.body.innerHTML = '<button>Thread options</button><button><i>Add</i></button>';
  document.querySelector('button')!.focus();
  document.querySelector('i')!.dispatchEvent(new Event('pointerdown', { bubbles: true }));
  const dialog = makeDialog();
  showDialog(dialog, () => {})();
  expect(dialog.ariaLabel).toBe('Add');
});

it('stays when Escape takes back a word that is being composed, also where that ends before the key is told of', () => {
  const dialog = makeDialog();
  const field = dialog.appendChild(document.createElement('input'));
  const onBack = vi.fn();
  const take = showDialog(dialog, onBack);
  const escape = (how: KeyboardEventInit) =>
    field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true, ...how }));

  escape({ isComposing: true, keyCode: 229 });
  escape({ keyCode: 229 });
  expect(onBack).not.toHaveBeenCalled();
  escape({ keyCode: 27 });
  expect(onBack).toHaveBeenCalledOnce();
  take();
});

it('leaves in sight of whoever closes it, also over another', () => {
  const onTop: Element[] = [];
  HTMLElement.prototype.showPopover = function () {
    onTop.push(this);
  };
  const [below, above] = [makeDialog(), makeDialog()];
  const closeBelow = showDialog(below, () => {});
  const closeAbove = showDialog(above, () => {});
  closeAbove();
  expect(onTop).toEqual([above]);
  expect([below.inert, above.inert]).toEqual([false, true]);
  showDialog(above, () => {})();
  closeBelow();
  expect(onTop).toEqual([above, above]);
});
