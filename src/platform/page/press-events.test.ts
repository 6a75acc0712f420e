import { expect, it, vi } from 'vitest';

import { followPresses } from './press-events';

it('tells of presses on controls, not of taps on words', () => {
  document.body.innerHTML = '<div tabindex="-1"><section tabindex="0"><p>Words</p><div tabindex="0"><b>Open</b></div></section></div>';
  const view = document.querySelector('section')!;
  const onPress = vi.fn();
  const end = followPresses(view, onPress);
  const press = (name: string) => {
    const target = document.querySelector(name)!;
    target.dispatchEvent(new MouseEvent('click', { bubbles: true }));
    target.dispatchEvent(new PointerEvent('pointermove', { bubbles: true, buttons: 1 }));
  };
  press('p');
  expect(onPress).not.toHaveBeenCalled();
  press('b');
  expect(onPress).toHaveBeenCalledTimes(2);
  end();
  press('b');
  expect(onPress).toHaveBeenCalledTimes(2);
});
