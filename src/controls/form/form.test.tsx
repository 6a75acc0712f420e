import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';

import { CapsuleButton } from './capsule-button';
import { TextField } from './text-field';

afterEach(cleanup);

it('takes no presses while it is busy, and says that it is', () => {
  const onPress = vi.fn();
  const { rerender } = render(<CapsuleButton label="Send" onPress={onPress} loading />);
  const button = screen.getByRole('button', { name: 'Send' });
  expect(button.getAttribute('aria-busy')).toBe('true');
  fireEvent.click(button);
  expect(onPress).not.toHaveBeenCalled();

  rerender(<CapsuleButton label="Send" onPress={onPress} />);
  fireEvent.click(button);
  expect(onPress).toHaveBeenCalledOnce();
});

it('leaves the text field its focus when a button beside it is pressed', () => {
  render(
    <>
      <TextField placeholder="Password" secure />
      <CapsuleButton label="Send" onPress={() => {}} />
    </>,
  );
  const press = (name: string) => fireEvent.mouseDown(screen.getByRole('button', { name }));
  const takesFocus = () => [press('Send'), press('Show password')];
  expect(takesFocus()).toEqual([true, true]);
  screen.getByLabelText('Password').focus();
  expect(takesFocus()).toEqual([false, false]);
});

it('shows an error before a hint', () => {
  const { rerender } = render(<TextField placeholder="Name" hint="As on your card." error="Enter a name." />);
  expect(screen.queryByText('As on your card.')).toBeNull();
  expect(screen.getByText('Enter a name.')).toBeTruthy();
  rerender(<TextField placeholder="Name" hint="As on your card." />);
  expect(screen.getByText('As on your card.')).toBeTruthy();
});

it('reveals a secure text without touching it', () => {
  const onChangeText = vi.fn();
  render(<TextField placeholder="Password" secure value="secret" onChangeText={onChangeText} />);
  const input = screen.getByLabelText<HTMLInputElement>('Password');
  expect(input.type).toBe('password');
  fireEvent.click(screen.getByRole('button', { name: 'Show password' }));
  expect(input.type).not.toBe('password');
  expect(input.value).toBe('secret');
  expect(onChangeText).not.toHaveBeenCalled();
  fireEvent.click(screen.getByRole('button', { name: 'Hide password' }));
  expect(input.type).toBe('password');
});
