import { afterEach, expect, it, vi } from 'vitest';

import { openBrowserPage } from './browser-session.web';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it('says when a window is blocked', async () => {
  vi.spyOn(window, 'open').mockReturnValue(null);
  await expect(openBrowserPage('https://pay.example')).rejects.toThrow('blocked');
});

it.each([
  ['the window is closed', (page: { closed: boolean }) => (page.closed = true)],
  ['the person turns to the app', () => window.dispatchEvent(new Event('focus'))],
])('ends when %s', async (_, comeBack) => {
  vi.useFakeTimers();
  const page = { closed: false };
  vi.spyOn(window, 'open').mockReturnValue(page as Window);
  vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  const back = vi.fn();
  void openBrowserPage('https://pay.example').then(back);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(back).not.toHaveBeenCalled();
  comeBack(page);
  await vi.advanceTimersByTimeAsync(1000);
  expect(back).toHaveBeenCalledOnce();
  expect(vi.getTimerCount()).toBe(0);
});
