import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';

import { button, openSignedIn, pick, pressesCount, say, service, threadRow } from './app';

async function next(page: Page) {
  await pressesCount(page);
  await button(page, 'Next').tap();
}

test('a question is answered by tap, by typing and with a file', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show question');
  await page.getByRole('radio', { name: 'Four to six' }).tap();
  await next(page);
  await page.getByRole('checkbox', { name: 'Nuts' }).tap();
  await next(page);
  // The field has the focus.
  await page.getByRole('textbox', { name: 'Is there anything you would love to eat?' }).and(page.locator(':focus')).fill('Soup');
  await next(page);
  await pick(page, button(page, 'Files'), { name: 'fridge.txt', mimeType: 'text/plain', buffer: Buffer.from('milk') });
  await page.getByText('TXT · 4 B').waitFor();

  // It is still there after a look at another chat.
  await button(page, 'New thread').tap();
  await page.getByText('TXT · 4 B').waitFor({ state: 'detached' });
  await button(page, 'Open sidebar').tap();
  await threadRow(page, 'Planning a dinner').tap();
  await page.getByText('TXT · 4 B').waitFor();
  await button(page, 'Send').first().tap();

  await page.getByText('Answered', { exact: true }).waitFor();
  for (const words of ['Four to six', 'Nuts', 'Soup', 'Attached fridge.txt']) await page.getByText(words, { exact: true }).waitFor();
  await page.getByText('This came with your message').waitFor();
  expect(await page.getByRole('radio').count()).toBe(0);
});

test('the field of an own answer stays in sight when the keyboard comes', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show question');
  const own = page.getByRole('textbox', { name: 'How many will you be?' });
  await own.tap();
  await page.setViewportSize({ width: 390, height: 500 });
  const isInSight = (element: Element) => {
    const { x, y, width, height } = element.getBoundingClientRect();
    return [y + 4, y + height - 4].every((at) => element.contains(document.elementFromPoint(x + width / 2, at)));
  };
  await expect.poll(() => own.evaluate(isInSight)).toBe(true);
});

test('a secret leaves the phone sealed and stays nowhere', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  const told: string[] = [];
  page.on('console', (line) => told.push(line.text()));
  page.on('request', (request) => told.push(request.url(), request.postData() ?? ''));
  // The socket is there already: a reload opens one that can be heard.
  page.on('websocket', (socket) => socket.on('framesent', ({ payload }) => told.push(String(payload))));
  await page.reload();

  // The ask comes before the reply to a second message has its own id here.
  await say(page, 'echo Ahoy');
  await button(page, 'Retry').waitFor();
  await say(page, 'show secret');
  await page.getByLabel('Password of your booking').fill('open sesame');
  await page.keyboard.press('Enter');
  await page.getByText('The page took it: 11 characters.').waitFor();
  await page.getByText('Password entered').waitFor();
  await button(page, "Don't enter it").tap();
  await page.getByText('Not entered').waitFor();
  await page.getByText('9:40').waitFor();

  expect(told.join('\n')).toContain('secureInput:answer');
  const kept = await page.evaluate(async () => {
    const databases = await indexedDB.databases();
    return JSON.stringify([{ ...localStorage }, { ...sessionStorage }, databases, document.documentElement.outerHTML]);
  });
  expect([...told, kept].filter((text) => text.includes('sesame'))).toEqual([]);
});

test('at a desk what is typed for a secret reaches no message', async () => {
  const { page, account } = await openSignedIn({ hasTouch: false });
  await service('pace', { account, pace: 5 });
  await page.getByRole('textbox', { name: 'Message' }).click();
  await page.keyboard.type('show secret');
  await page.keyboard.press('Enter');
  await page.getByLabel('Password of your booking').and(page.locator(':focus')).waitFor();
  await page.keyboard.type('open sesame');
  await page.keyboard.press('Enter');
  const name = page.getByLabel('Email or username');
  await name.and(page.locator(':focus')).waitFor();
  // Nor where nothing has the focus any more.
  await page.getByText('The page took it: 11 characters.').click();
  await page.keyboard.type('ana');
  expect(await name.inputValue()).toBe('ana');
  expect(await page.getByRole('textbox', { name: 'Message' }).inputValue()).toBe('');
});
