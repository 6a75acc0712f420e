import { afterEach, expect, it, vi } from 'vitest';

import { openBrowserPage, openSignInPage } from './browser-session.web';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it('says when a window is blocked', async () => {
  vi.spyOn(window, 'open').mockReturnValue(null);
  const blocked = { code: 'ERR_WEB_BROWSER_BLOCKED', message: 'The browser has blocked the window.' };
  await expect(openBrowserPage('https://pay.example')).rejects.toMatchObject(blocked);
  await expect(openSignInPage('https://id.example', 'https://korvu.example')).rejects.toMatchObject(blocked);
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
