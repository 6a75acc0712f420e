import { expect, it } from 'vitest';

import { IN_PAGE_LINKS } from './in-page-links';

it('leads to a part of the page and never out of it, unless the page sees to the press itself', () => {
  document.body.innerHTML = `
    <a href="#prices"><b>Prices</b></a> <a href=" #">Tab</a> <a href="#own">Own</a>
    <svg><a xlink:href="#map"><text>Map</text></a></svg> <button>Other</button>`;
  window.eval(IN_PAGE_LINKS);
  document.querySelector('[href="#own"]')!.addEventListener('click', (event) => event.preventDefault());

  const press = (selector: string) => {
    const isLeft = document.querySelector(selector)!.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true }));
    return [isLeft, location.hash];
  };
  expect(press('b')).toEqual([false, '#prices']);
  expect(press('[href="#own"]')).toEqual([false, '#prices']);
  expect(press('text')).toEqual([false, '#map']);
  expect(press('button')).toEqual([true, '#map']);
  expect(press('[href=" #"]')).toEqual([false, '']);
});
