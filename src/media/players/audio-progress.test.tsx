/*
 * Checks where the progress bar stands while a file plays and right after a seek, with reduced
 * motion off and on.
 */
import { render, renderHook } from '@testing-library/react';
import { ReducedMotionConfig, ReduceMotion } from 'react-native-reanimated';
import { expect, it } from 'vitest';

import { useAudioProgress } from './audio-progress';

const frames = async () => {
  for (let frame = 0; frame < 4; frame += 1) await new Promise(requestAnimationFrame);
};

it.each([ReduceMotion.Never, ReduceMotion.Always])('stands where the file plays (reduced motion: %s)', async (mode) => {
  render(<ReducedMotionConfig mode={mode} />);
  const clock = { currentTime: 20, duration: 100, playing: true, rate: 1 };
  const { result, rerender } = renderHook(useAudioProgress, { initialProps: clock });
  await frames();
  expect(result.current.progress.get()).toBeCloseTo(0.2, 1);

  // Sends the bar to 70 of 100 seconds. The next report, 20.5, is more than 1 second away and
  // comes within the wait of 1500 ms, so it must not pull the bar back.
  result.current.seekTo(0.7);
  // The player still tells where it was.
  rerender({ ...clock, currentTime: 20.5 });
  await frames();
  expect(result.current.progress.get()).toBeCloseTo(0.7, 1);
});
