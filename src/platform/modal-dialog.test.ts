import { expect, it } from 'vitest';

import { makeDialog, showDialog } from './modal-dialog';

it('names a menu after the button that was pressed, even if the focus stayed on another', () => {
  document.body.innerHTML = '<button>Thread options</button><button><i>Add</i></button>';
  document.querySelector('button')!.focus();
  document.querySelector('i')!.dispatchEvent(new Event('pointerdown', { bubbles: true }));
  const dialog = makeDialog();
  showDialog(dialog, () => {})();
  expect(dialog.ariaLabel).toBe('Add');
});
