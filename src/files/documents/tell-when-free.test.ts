import { expect, it, vi } from 'vitest';

import { showAlert } from '@/platform/alert';

import { tellWhenFree } from './tell-when-free';

vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));

it('waits until nobody writes, and a moment longer for what they press', async () => {
  vi.useFakeTimers();
  const field = document.body.appendChild(document.createElement('input'));
  field.value = 'words';
  field.focus();
  void tellWhenFree('Changed elsewhere, too', 'Kept.');
  await vi.advanceTimersByTimeAsync(5000);
  field.remove();
  await vi.advanceTimersByTimeAsync(500);
  expect(showAlert).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(500);
  expect(showAlert).toHaveBeenCalledExactlyOnceWith('Changed elsewhere, too', 'Kept.');
  vi.useRealTimers();
});
