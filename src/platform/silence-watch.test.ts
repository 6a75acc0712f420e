import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { watchForSilence } from './silence-watch';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('tells once that the sound has ended, and not before there was any', () => {
  const onSilence = vi.fn();
  const watch = watchForSilence(onSilence);
  vi.advanceTimersByTime(5000);
  for (let i = 0; i < 30; i++) {
    watch.heard();
    vi.advanceTimersByTime(100);
  }
  expect(onSilence).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1500);
  watch.heard();
  vi.advanceTimersByTime(5000);
  expect(onSilence).toHaveBeenCalledOnce();
});

it('says nothing once the recording was stopped', () => {
  const onSilence = vi.fn();
  const watch = watchForSilence(onSilence);
  watch.heard();
  watch.stop();
  vi.advanceTimersByTime(5000);
  expect(onSilence).not.toHaveBeenCalled();
});
