import { render } from '@testing-library/react';
import { ReducedMotionConfig, ReduceMotion } from 'react-native-reanimated';
import { expect, it, vi } from 'vitest';

import { holdForOpen, openHold, revealOpened } from './open-hold';

const modes = [ReduceMotion.Never, ReduceMotion.Always];

it.each(modes)('frosts the chat until the thread is ready (reduced motion: %s)', async (mode) => {
  render(<ReducedMotionConfig mode={mode} />);
  holdForOpen();
  for (let frame = 0; frame < 3; frame += 1) await new Promise(requestAnimationFrame);
  expect(openHold.get()).toBe(1);
  expect(revealOpened()).toBe(true);
  await vi.waitFor(() => expect(openHold.get()).toBe(0));
  expect(revealOpened()).toBe(false);
});
