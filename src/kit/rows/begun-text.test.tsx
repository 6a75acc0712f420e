/*
 * Tests how a field keeps what a person has begun to type apart from what is stored, through
 * saves, refusals, unmounting and changes from elsewhere. Each test opens a field on the real hook
 * and then plays a sequence of typing and storing. Begun words outlive the hook in a shared store,
 * where the field's name ties them together.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';

import { begunWords, endWords, hasBegun } from '@/app-state/begun-words';

import { endFormsOfGone, useBegunText } from './begun-text';

// Most tests use the same default name, so words left behind would show up in the next one. The
// keys are copied first, so that ending words can't disturb the walk over them.
afterEach(() => act(() => [...begunWords.get().keys()].forEach(endWords)));

function openField(initial?: string, isProse = false, name = 'skill 1 name') {
  const hook = renderHook(({ stored }: { stored?: string }) => useBegunText(name, stored, { isProse }), { initialProps: { stored: initial } });
  const field = () => hook.result.current;
  return {
    field,
    // Read anew on each call, as a rerender replaces the hook's result.
    value: () => field().value,
    // Sets the whole text, and doesn't add to what is there.
    type: (text: string) => act(() => field().state.set(text)),
    store: (stored: string) => hook.rerender({ stored }),
    leave: hook.unmount,
  };
}

it('follows what is stored until the person types, and again once that is saved', () => {
  const { field, value, type, store } = openField();
  store('old');
  expect([value(), field().edit()]).toEqual(['old', undefined]);
  type('mine ');
  store('newer');
  expect([value(), field().edit()]).toEqual(['mine ', 'mine ']);
  // Takes the text that was sent and the form in which it was stored. The stored prop still says
  // 'newer' here, so 'mine' has to show until another value arrives.
  act(() => field().saved('mine ', 'mine'));
  expect(value()).toBe('mine');
  store('newest');
  expect([value(), field().edit()]).toEqual(['newest', undefined]);
  // Another device goes back to what was there before.
  store('newer');
  expect(value()).toBe('newer');
});

it('gives up only the text that was refused', () => {
  const { field, value, type } = openField('stored');
  type('sent');
  type('sent and more');
  // The field has moved on from 'sent', so refusing that changes nothing. Refusing the present
  // text brings back what is stored.
  act(() => field().revert('sent'));
  expect(field().edit()).toBe('sent and more');
  act(() => field().revert('sent and more'));
  expect([value(), field().edit()]).toEqual(['stored', undefined]);
});

it('stands for what is stored again once the person has taken back what they typed', () => {
  const { field, value, type, store } = openField('old');
  type('older');
  // Equals the stored text again, so there is no edit left and the next stored value shows.
  type('old');
  store('new');
  expect([value(), field().edit()]).toEqual(['new', undefined]);
  type('new words');
  type('new');
  expect(field().edit()).toBeUndefined();
});

it('has what was typed still when the page comes again, and goes on showing what was just added while that leaves', () => {
  const first = openField();
  first.type('half a name');
  first.leave();
  const second = openField();
  expect(second.value()).toBe('half a name');
  // Saving ends the begun words, yet this field goes on showing them until it unmounts. The third
  // field then starts empty.
  act(() => second.field().saved('half a name'));
  expect([second.value(), hasBegun()]).toEqual(['half a name', false]);
  second.leave();
  expect(openField().value()).toBe('');
});

it.each([
  ['joins what another device has written meanwhile', true, 'green tea\n\noat milk'],
  ['gives way in a single line', false, 'tea\n\noat milk'],
])('%s', (_, isProse, shown) => {
  const { type, leave } = openField('tea\n\nmilk', isProse);
  // Changes the first paragraph while the store changes the last. Prose keeps both changes, a
  // single line takes the stored text whole.
  type('green tea\n\nmilk');
  leave();
  expect(openField('tea\n\noat milk', isProse).value()).toBe(shown);
});

it('ends with what it was for', () => {
  for (const name of ['skill 1 name', 'skill 2 name', 'skill new name', 'server 1 name']) openField('', false, name).type('words');
  // The callback tells which ids still exist. Skill 1 goes and skill 2 stays, 'new' stays although
  // the callback denies it, and the server is of another kind.
  act(() => endFormsOfGone('skill', (id) => id === '2'));
  expect([...begunWords.get().keys()]).toEqual(['form skill 2 name', 'form skill new name', 'form server 1 name']);
});

it('takes in what is stored elsewhere once the word that is being composed has ended', () => {
  vi.useFakeTimers();
  const { value, type, store } = openField('a\nb', true, 'memory 1');
  // From here until compositionend the new stored line must not get into the text being composed.
  act(() => void window.dispatchEvent(new CompositionEvent('compositionstart')));
  type('a\nb は');
  store('new\na\nb');
  expect(value()).toBe('a\nb は');
  type('a\nb 花');
  act(() => void window.dispatchEvent(new CompositionEvent('compositionend')));
  // Runs the timers that are due at once, before the joined text is read.
  act(() => vi.advanceTimersByTime(0));
  expect(value()).toBe('new\na\nb 花');
  vi.useRealTimers();
});
