import { cleanup, render } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, expect, it, vi } from 'vitest';

import type * as phone from './web-rtc-overlay';

const overlay = vi.hoisted(() => vi.fn<(props: { unstable_accessibilityContainerViewIsModal?: boolean; children: ReactNode }) => null>(() => null));
vi.mock('react-native', () => ({ Platform: { OS: 'ios' }, StyleSheet: { create: (styles: object) => styles, absoluteFill: {} } }));
vi.mock('react-native-gesture-handler', () => ({ GestureHandlerRootView: () => null }));
vi.mock('react-native-screens', () => ({ FullWindowOverlay: overlay }));
afterEach(cleanup);

it.each([
  ['a small window or a note', undefined, false],
  ['a call on the whole screen', true, true],
])('keeps VoiceOver to itself only when it covers the app: %s', async (_, covers, isModal) => {
  // Without its ending, the browser's file would be found.
  const file = './web-rtc-overlay.tsx';
  const { CallOverlay } = (await import(/* @vite-ignore */ file)) as typeof phone;
  render(<CallOverlay covers={covers}>{null}</CallOverlay>);
  expect(overlay.mock.lastCall![0].unstable_accessibilityContainerViewIsModal).toBe(isModal);
});
