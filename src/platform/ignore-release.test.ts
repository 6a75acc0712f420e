import { expect, it, vi } from 'vitest';

import { ignoreRelease } from './ignore-release.web';

it('ignores the click of the press that is on, and no later one', () => {
  const onClick = vi.fn();
  document.body.addEventListener('click', onClick);
  const tell = (...names: string[]) => {
    for (const name of names) {
      // As a person's own press: the app's clicks are never ignored.
      const event = Object.defineProperty(new Event(name, { bubbles: true }), 'isTrusted', { value: true });
      document.body.dispatchEvent(event);
    }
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
