import { expect, it } from 'vitest';

import { stoppedScroll } from './stopped-scroll.web';
import './taps.web';

it('knows a tap that stops a flung page from one while something moves by itself', () => {
  document.body.innerHTML = '<main><p></p></main><section></section>';
  const [page, words, other] = ['main', 'p', 'section'].map((name) => document.querySelector(name)!);
  let now = 1000;
  const tell = (wait: number, type: string, target = words!) => {
    now += wait;
    const event = Object.assign(new Event(type, { bubbles: type !== 'scroll' }), { pointerType: 'touch' });
    target.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: now }));
  };
  const tapped = (wait: number) => {
    tell(wait, 'pointerdown');
    const hasStopped = stoppedScroll();
    tell(50, 'touchend');
    return hasStopped;
  };
  const fling = () => ['pointerdown', 'pointercancel', 'touchend'].forEach((type) => tell(100, type));

  fling();
  tell(500, 'scroll', page);
  expect(tapped(16)).toBe(true);
  tell(16, 'scroll', page);
  expect(tapped(16)).toBe(false);

  fling();
  tell(500, 'scroll', page);
  tell(200, 'scroll', other);
  expect(tapped(16)).toBe(false);

  fling();
  tell(9000, 'scroll', page);
  expect(tapped(16)).toBe(false);
});
