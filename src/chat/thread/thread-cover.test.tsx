import { render } from '@testing-library/react';
import { ReducedMotionConfig, ReduceMotion } from 'react-native-reanimated';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { expect, it, vi } from 'vitest';

import { ThreadCover } from './thread-cover';

const screen = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } };

it.each([ReduceMotion.Never, ReduceMotion.Always])(
  'gives drawn messages a moment to find their place, and no longer (reduced motion: %s)',
  async (mode) => {
    render(<ReducedMotionConfig mode={mode} />);
    const onGone = vi.fn();
    render(<ThreadCover outline={false} outlineAtOnce={false} armed gone={false} onGone={onGone} />, {
      wrapper: ({ children }) => <SafeAreaProvider initialMetrics={screen}>{children}</SafeAreaProvider>,
    });
    for (let frame = 0; frame < 3; frame += 1) await new Promise(requestAnimationFrame);
    expect(onGone).not.toHaveBeenCalled();
    await vi.waitFor(() => expect(onGone).toHaveBeenCalled());
  },
);
