import { afterEach, beforeEach, expect, it, vi } from 'vitest';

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

it.each<[string, (form: Element) => void]>([
  ['has gone', (form) => form.remove()],
  ['is drawn on, out of reach', (form) => form.toggleAttribute('inert', true)],
])('leads the keys to what is near once the form %s', (_, close) => {
  press('send');
  close(document.querySelector('form')!);
  vi.advanceTimersByTime(1000);
  expect(document.activeElement).toBe(at('near'));
});

it('leads the keys to the next step of a dialog whose field was sent', () => {
  document.body.innerHTML = '<div role="dialog"><div><input id="word"></div></div>';
  at('word').focus();
  at('word').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  document.querySelector('[role=dialog]')!.innerHTML = '<button id="copy">Copy</button>';
  vi.advanceTimersByTime(1000);
  expect(document.activeElement).toBe(at('copy'));
});

it('leads the keys to what stood before the last card of a list, not to the top', () => {
  document.body.innerHTML = '<main><button id="first">Copy</button><button id="near">Retry</button><div id="cards"><div><button id="send">Approve</button></div></div></main>';
  press('send');
  document.querySelector('#cards')!.replaceChildren();
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  vi.advanceTimersByTime(1000);
  expect(document.activeElement).toBe(at('near'));
});
