/*
 * Feeds made-up layout events to the hook and checks the number of rows it reports, first with
 * room for them and then on a short page.
 */
import { act, renderHook } from '@testing-library/react';
import type { LayoutChangeEvent } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { expect, it, vi } from 'vitest';

import { useColumn } from './use-column';

vi.mock('@clerk/expo', () => ({}));

const laidOut = (height: number) => ({ nativeEvent: { layout: { height } } }) as LayoutChangeEvent;

it('knows how many suggestions fit before they are switched on, and keeps them under a keyboard', () => {
  const { result, rerender } = renderHook(({ room, isShort }) => useColumn(room, useSharedValue(0), isShort), {
    initialProps: { room: 0, isShort: false },
  });
  act(() => {
    result.current.measureArea(laidOut(260));
    result.current.measureBlock(laidOut(120));
  });
  rerender({ room: 180, isShort: false });
  expect(result.current.startersThatFit).toBe(2);
  // The area now leaves 130 - 120 = 10 points, too few for one row. The count stays at the 2 found
  // from 260 - 120 = 140, because a short page does not update it.
  rerender({ room: 0, isShort: true });
  act(() => result.current.measureArea(laidOut(130)));
  expect(result.current.startersThatFit).toBe(2);
});
