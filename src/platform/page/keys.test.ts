import { afterEach, expect, it, vi } from 'vitest';

import { addLayer, goBack, type KeyLayer } from './keys';
import { notePress } from './last-input';

const ends: (() => void)[] = [];
afterEach(() => ends.splice(0).forEach((end) => end()));

const heard: string[] = [];
const add = (name: string, layer: KeyLayer = {}) =>
  void ends.push(addLayer({ back: () => heard.push(name) > 0, last: () => void heard.push(`${name} last`), ...layer }));

function press(key: string, target: Element = document.body) {
  heard.length = 0;
  const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
  target.dispatchEvent(event);
  return [...heard, event.defaultPrevented];
}

it('asks what came last, and nothing that is covered', () => {
  add('page');
  add('search');
  expect(press('Escape')).toEqual(['search', true]);
  add('dialog', { cover: document.body, first: ({ key }) => key === 'ArrowDown' });
  expect(press('Escape')).toEqual(['dialog', true]);
  expect(press('ArrowDown')).toEqual([true]);
  expect(press('a')).toEqual(['dialog last', false]);
});

it('leaves the way back of a screen to the router, and closes it by Escape', () => {
  add('page');
  add('screen', { cover: document.body, back: (by) => by === 'key' && heard.push('screen') > 0 });
  expect(press('Escape')).toEqual(['screen', true]);
  expect(goBack('history')).toBe(false);
});

it('has a field in a dialog keep Escape only while it empties', () => {
  add('dialog', { cover: document.body });
  document.body.innerHTML = '<input enterkeyhint="search" value="Beans">';
  const field = document.querySelector('input')!;
  field.addEventListener('keydown', (event) => event.stopPropagation());
  expect(press('Escape', field)).toEqual([false]);
  field.value = '';
  expect(press('Escape', field)).toEqual(['dialog', true]);
});

it('has a key that is held or pressed twice press nothing that came with the first press', () => {
  const clock = vi.spyOn(performance, 'now').mockReturnValue(1000);
  document.body.innerHTML = '<button>Merge</button><dialog><button>Yes, merge</button></dialog>';
  const [merge, yes] = [...document.querySelectorAll('button')] as unknown as [HTMLElement, HTMLElement];
  const presses = (target: HTMLElement, init: KeyboardEventInit = {}) =>
    target.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true, ...init }));
  expect(presses(merge)).toBe(true);
  add('question', { cover: document.querySelector('dialog')! });
  clock.mockReturnValue(1200);
  expect([presses(yes), presses(yes)]).toEqual([false, false]);
  clock.mockReturnValue(1600);
  expect([presses(yes, { repeat: true }), presses(yes)]).toEqual([false, true]);
  clock.mockRestore();
});

it.each([
  ['a letter', 'a', () => {}, 500, false],
  ['the key that sends', 'Enter', () => {}, 500, false],
  ['a letter after a pause', 'a', () => {}, 900, true],
  ['a letter after a press', 'a', () => notePress(new PointerEvent('pointerdown')), 500, true],
  ['a letter after the key that sent its words', 'a', (field: Element) => press('Enter', field), 500, true],
])('keeps from all other fields what is typed for one that has gone: %s', (_, key, first, ms, isTaken) => {
  const clock = vi.spyOn(performance, 'now').mockReturnValue(10_000);
  document.body.innerHTML = '<input aria-label="Password"><textarea></textarea>';
  const [password, message] = [document.querySelector('input')!, document.querySelector('textarea')!];
  press('s', password);
  clock.mockReturnValue(10_010);
  first(password);
  password.remove();
  message.focus();
  clock.mockReturnValue(10_000 + ms);
  expect(press(key, message)).toEqual([!isTaken]);
  // What follows at once belongs to it as well.
  clock.mockReturnValue(10_000 + 2 * ms);
  expect(press(key, message)).toEqual([!isTaken]);
  clock.mockRestore();
});
