import { expect, it, vi } from 'vitest';

import { ignoreRelease } from './ignore-release.web';

it('ignores the click of the press that is on, and no later one', () => {
  const onClick = vi.fn();
  document.body.addEventListener('click', onClick);
  const tell = (...names: string[]) => {
    for (const name of names) document.body.dispatchEvent(new Event(name, { bubbles: true }));
  };
  tell('pointerdown');
  ignoreRelease();
  tell('pointerup', 'click');
  expect(onClick).not.toHaveBeenCalled();

  tell('pointerdown', 'pointercancel');
  ignoreRelease();
  tell('pointerdown', 'pointerup', 'click');
  expect(onClick).toHaveBeenCalledOnce();
});
