import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { newAccount, openApp, service, signIn, threadRow } from './app';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

async function say(page: Page, words: string) {
  await page.getByRole('textbox', { name: 'Message' }).fill(words);
  await button(page, 'Send').click();
}

it('puts the work of a reply away behind one row, which is there again when the thread is opened later', async () => {
  const account = await newAccount();
  const page = await openApp();
  await signIn(page, account);
  await service('pace', { account: account.email, pace: 4 });
  await say(page, 'show steps');
  const note = page.getByText('Let me find out how long');
  await note.waitFor();
  const worked = page.getByRole('button', { name: /Shows the work/ });
  const label = await worked.getAttribute('aria-label');
  await note.waitFor({ state: 'detached' });

  await page.reload();
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'Walking from Lisbon to Porto').click();
  await page.getByText('18th day').waitFor();
  expect(await worked.getAttribute('aria-label')).toBe(label);
  expect(await note.count()).toBe(0);
});

it('brings the words of a failed reply back when it is carried on', async () => {
  const account = await newAccount();
  const page = await openApp();
  await signIn(page, account);
  await say(page, 'show error');
  await page.getByRole('alert').getByText('Something went wrong.').waitFor();
  await button(page, 'Try again').click();
  await page.getByText(/^This reply begins as any other does.*goes on to its end\.$/s).waitFor();
  expect(await page.getByRole('alert').count()).toBe(0);
});
