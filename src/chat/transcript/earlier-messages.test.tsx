import { render, renderHook } from '@testing-library/react';
import { ReducedMotionConfig, ReduceMotion } from 'react-native-reanimated';
import { expect, it, vi } from 'vitest';

import { useEarlierIndicator } from './earlier-messages';

it.each([ReduceMotion.Never, ReduceMotion.Always])('says nothing of a short load (reduced motion: %s)', async (mode) => {
  render(<ReducedMotionConfig mode={mode} />);
  const { result } = renderHook(() => useEarlierIndicator(true, () => true));
  const { opacity } = result.current;
  for (let frame = 0; frame < 3; frame += 1) await new Promise(requestAnimationFrame);
  expect(opacity.get()).toBe(0);
  await vi.waitFor(() => expect(opacity.get()).toBe(1));
});
