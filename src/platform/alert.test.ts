import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { dropAlerts, showAlert } from './alert';
import { onBackButton } from './back-button';

const open = () => [...document.querySelectorAll<HTMLDialogElement>('dialog[open]')];
const shown = () => open().map((dialog) => dialog.querySelector('h2')?.textContent);
const button = (text: string) => [...open()[0]!.querySelectorAll('button')].find((node) => node.textContent === text)!;
const escape = () => open()[0]!.dispatchEvent(new Event('cancel', { cancelable: true }));

beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout'] }));
afterEach(() => {
  while (open().length) open()[0]!.querySelector('button')!.click();
  vi.runAllTimers();
  expect(document.querySelector('dialog')).toBeNull();
});

it('shows one alert after the other, also when an answer fails', () => {
  showAlert('First', 'Words', [
    {
      text: 'Go',
      onPress() {
        showAlert('Third');
        throw new Error('from the answer');
      },
    },
  ]);
  showAlert('Second');
  expect(shown()).toEqual(['First']);

  const failures: string[] = [];
  const note = (event: ErrorEvent) => {
    failures.push(event.message);
    event.preventDefault();
  };
  window.addEventListener('error', note);
  try {
    button('Go').click();
  } catch (error) {
    failures.push(String(error));
  }
  window.removeEventListener('error', note);

  expect(failures).toHaveLength(1);
  expect(shown()).toEqual(['Second']);
  button('OK').click();
  expect(shown()).toEqual(['Third']);
});

it('takes away what was asked of a person who has left', () => {
  const answer = vi.fn();
  showAlert('Delete thread?', undefined, [{ text: 'Delete', onPress: answer }]);
  showAlert('Another');
  const late = button('Delete');
  dropAlerts();
  late.click();
  expect(shown()).toEqual([]);
  expect(answer).not.toHaveBeenCalled();
  showAlert('Next');
  expect(shown()).toEqual(['Next']);
});

it('takes nothing from others who wait for the way back when its answer is the last of a person', () => {
  const back = vi.fn(() => true);
  const stop = onBackButton(back);
  showAlert('Sign out?', undefined, [{ text: 'Sign out', onPress: dropAlerts }]);
  button('Sign out').click();
  window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
  expect(back).toHaveBeenCalledOnce();
  stop();
});

it('is not answered by the next blank of somebody who writes on as it comes', () => {
  const clock = vi.spyOn(performance, 'now').mockReturnValue(0);
  const press = (target: Element, key: string) =>
    target.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
  const field = document.body.appendChild(document.createElement('textarea'));
  press(field, 'a');
  showAlert("Couldn't send that message");
  for (const at of [200, 700]) {
    clock.mockReturnValue(at);
    expect(press(button('OK'), ' ')).toBe(false);
  }
  clock.mockReturnValue(1400);
  expect(press(button('OK'), ' ')).toBe(true);
  button('OK').click();

  // One who asks for it by a key means the next one, too.
  press(field, 'a');
  press(field, 'Enter');
  showAlert('Delete thread?');
  clock.mockReturnValue(1800);
  expect(press(button('OK'), 'Enter')).toBe(true);
  field.remove();
  clock.mockRestore();
});

it('turns dark together with the phone', () => {
  const phone = Object.assign(new EventTarget(), { matches: false });
  const asked = vi.spyOn(window, 'matchMedia').mockReturnValue(phone as unknown as MediaQueryList);
  showAlert('Delete thread?');
  expect(open()[0]!.style.colorScheme).toBe('light');
  phone.matches = true;
  phone.dispatchEvent(new Event('change'));
  expect(open()[0]!.style.colorScheme).toBe('dark');
  asked.mockRestore();
});

it('names itself to screen readers', () => {
  showAlert("Couldn't open the link", 'No app on this device can open it.');
  const dialog = open()[0]!;
  const words = (attribute: string) => document.getElementById(dialog.getAttribute(attribute)!)?.textContent;
  expect(dialog.getAttribute('role')).toBe('alertdialog');
  expect(words('aria-labelledby')).toBe("Couldn't open the link");
  expect(words('aria-describedby')).toBe('No app on this device can open it.');
});

const Cancel = { text: 'Cancel', style: 'cancel' } as const;
const Delete = { text: 'Delete', style: 'destructive' } as const;

it.each([
  ['the only button', [{ text: 'OK' }], false, 'OK'],
  ['cancel', [Delete, Cancel], false, 'Cancel'],
  ['nothing when one must choose', [{ text: 'A' }, { text: 'B' }], false, undefined],
  ['a dismissal when cancelable', [Delete, Cancel], true, 'dismissed'],
])('takes Escape as %s', (_, buttons, cancelable, expected) => {
  const answer = vi.fn();
  showAlert(
    'Sure?',
    undefined,
    buttons.map((each) => ({ ...each, onPress: () => answer(each.text) })),
    { cancelable, onDismiss: () => answer('dismissed') },
  );
  escape();
  expect(answer.mock.calls).toEqual(expected ? [[expected]] : []);
  expect(open()).toHaveLength(expected ? 0 : 1);
});

it('never puts the focus on a destructive button', () => {
  showAlert('Delete?', undefined, [Delete, Cancel]);
  const focused = [...open()[0]!.querySelectorAll('button')].filter((node) => node.autofocus);
  expect(focused.map((node) => node.textContent)).toEqual(['Cancel']);
});
