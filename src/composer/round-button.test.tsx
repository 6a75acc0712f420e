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
