import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';

import type { Outcome } from '@/foundation/backend/outcome';

import { isTypedOn } from './open-forms';
import { codeLengthOf, enteredText, NO_VALUES, type SecureAsk } from './secure-ask';
import { SecureForm } from './secure-form';

const said = vi.hoisted(() => vi.fn<(words: string, tone?: string) => void>());
vi.mock('@/platform/read-out', () => ({ sayAloud: said }));

afterEach(cleanup);

const ASK: SecureAsk = { id: 'a', label: 'Your code', site: 'bank.example', kind: 'code', length: 6, device: 'Mac', key: 'k' };

function show(ask: Partial<SecureAsk>, results: Outcome[] = []) {
  const onSend = vi.fn(async (_: string): Promise<Outcome> => results.shift() ?? { ok: true });
  const onDecline = vi.fn(async (): Promise<Outcome> => results.shift() ?? { ok: true });
  render(<SecureForm ask={{ ...ASK, ...ask }} note="Not kept." onSend={onSend} onDecline={onDecline} />);
  return { onSend, onDecline };
}

const type = (label: string, value: string) =>
  act(async () => void fireEvent.change(screen.getByLabelText(label), { target: { value } }));
const press = (name: string) => act(async () => void fireEvent.click(screen.getByRole('button', { name })));

it('sends a pasted code once, and again when it was wrong', async () => {
  const { onSend } = show({}, [{ ok: false, message: 'Wrong.' }]);
  await vi.waitFor(() => expect(said.mock.lastCall).toEqual(['Your code', 'urgent']));
  await type('Your code', '12-34 5');
  expect(onSend).not.toHaveBeenCalled();
  await type('Your code', '12-34 56');
  expect(onSend.mock.calls).toEqual([['123456']]);
  await vi.waitFor(() => expect(said.mock.lastCall).toEqual(['Wrong.', 'urgent']));
  await press('Send');
  expect(onSend).toHaveBeenCalledTimes(2);
  // It waits for its place to be taken.
  await press('Send');
  expect(onSend).toHaveBeenCalledTimes(2);
  expect(screen.getByLabelText<HTMLInputElement>('Your code').value).toBe('');
});

it('keeps the keys in the form when what was typed comes back, and hands them on only once that was taken', async () => {
  const form = (label: string, returns = 0) => (
    <SecureForm
      key={label}
      ask={{ ...ASK, kind: 'secret', label }}
      note="Not kept."
      returns={returns}
      problem={returns > 0 ? 'Wrong password.' : undefined}
      onSend={async () => ({ ok: true })}
      onDecline={async () => ({ ok: true })}
    />
  );
  const field = (label: string) => screen.getByLabelText<HTMLInputElement>(label);
  const { rerender } = render(form('First'));
  field('First').focus();
  await type('First', 'seagul');
  await press('Send');
  // Typed while the answer is on its way, it is lost, but goes nowhere else.
  await type('First', 'l');
  rerender(form('First', 1));
  expect([field('First').value, document.activeElement]).toEqual(['', field('First')]);
  expect(screen.getByText('Wrong password.')).toBeTruthy();
  await type('First', 'seagull');
  expect(field('First').value).toBe('seagull');

  // Another device answers the first one, while the rest of the password is still to come.
  rerender(<>{[form('First', 1), form('Second'), form('Third')]}</>);
  field('First').focus();
  rerender(<>{[form('Second'), form('Third')]}</>);
  expect(document.activeElement).toBe(document.body);
  field('Second').focus();
  await type('Second', 'gull');
  await act(async () => void fireEvent.keyDown(field('Second'), { key: 'Enter' }));
  rerender(<>{[form('Third')]}</>);
  expect(document.activeElement).toBe(field('Third'));
});

it('says that a secret is too long instead of cutting it', async () => {
  const { onSend } = show({ kind: 'secret', label: 'Key' });
  await type('Key', 'x'.repeat(1025));
  expect(screen.getByLabelText<HTMLInputElement>('Key').value).toHaveLength(1025);
  await press('Send');
  expect(onSend).not.toHaveBeenCalled();
  expect(screen.queryByText(/too long/)).toBeTruthy();
  await type('Key', ' x ');
  expect(screen.queryByText(/too long/)).toBeNull();
  await press('Send');
  expect(onSend).toHaveBeenCalledWith(' x ');
});

it('can be declined, and keeps what was typed when that fails', async () => {
  const { onDecline } = show({ kind: 'password', label: 'Password' }, [{ ok: false, message: 'Offline.' }]);
  await type('Password', 'abc');
  await press("Don't enter it");
  expect(onDecline).toHaveBeenCalledOnce();
  expect(screen.getByText('Offline.')).toBeTruthy();
  expect(screen.getByLabelText<HTMLInputElement>('Password').value).toBe('abc');
});

it.each([
  ['login', null, { username: ' ana ', password: ' p ' }, '{"username":"ana","password":" p "}'],
  ['login', null, { username: ' ', password: 'p' }, null],
  ['username', null, { username: ' ana ' }, 'ana'],
  ['password', null, { password: '  ' }, '  '],
  ['secret', null, { secret: '' }, null],
  ['code', 6, { code: '12345' }, null],
  ['code', 6, { code: '1234567' }, '123456'],
  ['code', null, { code: '1' }, '1'],
  ['code', null, { code: '' }, null],
] as const)('for a %s of %j, %j is sent as %j', (kind, length, values, text) => {
  expect(enteredText({ kind, length }, { ...NO_VALUES, ...values })).toBe(text);
});

it('believes no impossible length of a code', () => {
  expect([1, 12, 0, 13, 4.5, '6', null].map(codeLengthOf)).toEqual([1, 12, null, null, null, null, null]);
});

it('never cuts the name of the site, whose end tells whose it is', () => {
  const site = 'accounts.bank.example.sign-in.page-1.someone-else.example';
  show({ kind: 'password', site });
  const look = getComputedStyle(screen.getByText(`${site} on Mac`));
  expect(look.textOverflow).not.toBe('ellipsis');
  // Else a browser would make the line as wide as the name, and push the button beside it off the card.
  expect(look.getPropertyValue('overflow-wrap')).toBe('anywhere');
});

it('takes no digits for a code that are typed on after a secret was sent', async () => {
  const { onSend: first } = show({ kind: 'secret', label: 'Key' });
  const { onSend } = show({ length: 1 });
  await type('Key', 'pier 3');
  await act(async () => void fireEvent.click(screen.getAllByRole('button', { name: 'Send' })[0]!));
  expect(first).toHaveBeenCalledOnce();
  await type('Key', 'pier 39');
  await type('Your code', '9');
  expect(onSend).not.toHaveBeenCalled();
});

it('gives what is typed on after a secret was sent to nothing else', async () => {
  const start = performance.now() + 10_000;
  const clock = vi.spyOn(performance, 'now').mockReturnValue(start);
  const form = (label: string) => (
    <SecureForm
      key={label}
      ask={{ ...ASK, kind: 'secret', label }}
      note="Not kept."
      onSend={async () => ({ ok: true })}
      onDecline={async () => ({ ok: true })}
    />
  );
  const { rerender } = render(<>{[form('First'), form('Second')]}</>);
  const second = screen.getByLabelText<HTMLInputElement>('Second');
  screen.getByLabelText('First').focus();
  await type('First', 'sea');
  await act(async () => void fireEvent.click(screen.getAllByRole('button', { name: 'Send' })[0]!));
  await type('First', 'seag');
  rerender(<>{[form('Second')]}</>);
  for (const at of [500, 1200]) {
    clock.mockReturnValue(start + at);
    await type('Second', 'gull');
    expect(second.value).toBe('');
  }
  clock.mockReturnValue(start + 2500);
  await type('Second', 'pier');
  expect(second.value).toBe('pier');

  // Nor to a message, when the form has gone at once.
  await press('Send');
  rerender(<></>);
  expect(isTypedOn(null)).toBe(true);
  clock.mockReturnValue(start + 4000);
  expect(isTypedOn(null)).toBe(false);
  clock.mockRestore();
});
