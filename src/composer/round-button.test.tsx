import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { RoundButton, type RoundMode } from './round-button';

it('does not take the second of two quick taps for a press of the face that has come under it', () => {
  const clock = vi.spyOn(Date, 'now').mockReturnValue(10_000);
  const acts: RoundMode[] = [];
  const face = (mode: RoundMode) => <RoundButton mode={mode} enabled onPress={() => acts.push(mode)} />;
  const tap = () => fireEvent.click(screen.getByRole('button'));
  const { rerender } = render(face('send'));
  tap();
  rerender(face('stop'));
  clock.mockReturnValue(10_250);
  tap();
  expect(acts).toEqual(['send']);
  clock.mockReturnValue(10_500);
  tap();
  expect(acts).toEqual(['send', 'stop']);
});

it('begins no call for a tap that came too late to stop the reply', () => {
  const clock = vi.spyOn(Date, 'now').mockReturnValue(20_000);
  const call = vi.fn();
  const face = (mode: RoundMode) => <RoundButton mode={mode} enabled onPress={call} />;
  const { rerender } = render(face('stop'));
  rerender(face('voice'));
  for (const late of [200, 500, 900]) {
    clock.mockReturnValue(20_000 + late);
    fireEvent.click(screen.getByRole('button'));
    expect(call).not.toHaveBeenCalled();
  }
  clock.mockReturnValue(21_000);
  fireEvent.click(screen.getByRole('button'));
  expect(call).toHaveBeenCalledTimes(1);
});
