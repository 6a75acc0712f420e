import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { takeKeys } from '../key-place';
import './keys';

beforeEach(() => {
  vi.useFakeTimers();
  document.body.innerHTML = '<div><form><button id="send">Send</button></form><button id="near">Add</button></div>';
});
afterEach(() => vi.useRealTimers());

const at = (id: string) => document.querySelector<HTMLButtonElement>(`#${id}`)!;
function press(id: string) {
  at(id).focus();
  at(id).dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  // Browsers take the focus from a button that is shut off while it works.
  at(id).blur();
  at(id).disabled = true;
  vi.advanceTimersByTime(1000);
  expect(document.activeElement).toBe(document.body);
}

it('gives the keys back to a button that has done its work', () => {
  press('send');
  at('send').disabled = false;
  vi.advanceTimersByTime(200);
  expect(document.activeElement).toBe(at('send'));
});

/** Each row has a button that the next press must not hit. */
const rows = (...ids: string[]) => ids.map((id) => `<li id="${id}">${id} <button id="forget-${id}">Forget</button></li>`).join('');
const row = (id: string) => document.querySelector<HTMLElement>(`#${id}`)!;

it.each<[string, string, (row: Element) => void, string]>([
  ['has gone', 'second', (gone) => gone.remove(), 'third'],
  ['is drawn on, out of reach', 'second', (gone) => gone.toggleAttribute('inert', true), 'third'],
  ['was the last', 'third', (gone) => gone.remove(), 'second'],
  ['is drawn anew', 'second', (gone) => (gone.outerHTML = rows('new')), 'new'],
  ['goes with all others', 'second', (gone) => gone.parentElement!.replaceChildren(), 'page'],
])('goes on at the row itself that is near, and at none of its buttons, when one %s', (_, pressed, change, near) => {
  document.body.innerHTML = `<main><button>Top</button><div id="page">Page <ul>${rows('first', 'second', 'third')}</ul></div></main>`;
  for (const press of [
    (button: HTMLElement) => button.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true })),
    // As screen readers do it.
    (button: HTMLElement) => button.click(),
  ]) {
    document.querySelector('ul')!.innerHTML = rows('first', 'second', 'third');
    at(`forget-${pressed}`).focus();
    press(at(`forget-${pressed}`));
    change(row(pressed));
    at(`forget-${pressed}`)?.blur();
    vi.advanceTimersByTime(1000);
    expect(document.activeElement).toBe(row(near));
  }
  row(near).blur();
  expect(row(near).hasAttribute('tabindex')).toBe(false);
});

it('goes on in the page once the dialog has gone that took the focus, and leaves it to who knows better', () => {
  document.body.innerHTML = `<main><ul>${rows('first', 'second')}</ul><button id="near">Add</button></main><dialog open><button id="delete">Delete</button></dialog>`;
  at('forget-first').focus();
  at('delete').focus();
  at('delete').click();
  document.querySelector('dialog')!.remove();
  row('first').remove();
  vi.advanceTimersByTime(1000);
  expect(document.activeElement).toBe(row('second'));
  takeKeys(at('near'));
  expect(document.activeElement).toBe(at('near'));
});
