import { renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { captionClock, captions } from '../signals';
import { useCaptionStrip } from './use-caption-strip';

const font = { measure: (text: string) => text.length, space: 1, knows: () => true };

it('clears away what was said last when the strip comes back into silence', async () => {
  const { result, rerender } = renderHook((running: boolean) => useCaptionStrip({ font, width: 100, running }), {
    initialProps: true,
  });
  const { shown } = result.current;
  const now = captionClock();
  captions.push({ delta: 'Hello', start_ms: now - 1000, end_ms: now }, now);
  await vi.waitFor(() => expect(shown.get()).toBeGreaterThan(0.5));
  rerender(false);
  captions.clear();
  rerender(true);
  await vi.waitFor(() => expect(shown.get()).toBeLessThan(0.1));
});
