import type { Clerk } from '@clerk/clerk-js';
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { newAccount, openApp } from './app';

declare const window: { Clerk: Clerk } & Record<string, unknown>;

/** A page of the service without the app, so that the sign-in kit meets the service alone. */
const BARE_PAGE = '/auth/v1/environment';

async function loadKit(page: Page) {
  await page.evaluate(() => Object.assign(window, { __clerk_publishable_key: 'pk_test_a29ydnUubG9jYWwk', __clerk_proxy_url: '/auth' }));
  await page.addScriptTag({ url: '/auth/npm/@clerk/clerk-js@6/dist/clerk.browser.js' });
  return page.evaluate(async () => {
    await window.Clerk.load();
    return window.Clerk.user?.primaryEmailAddress?.emailAddress;
  });
}

it('the kit, loaded from the service, keeps a browser signed in until it signs out', async () => {
  const account = await newAccount();
  const page = await openApp(BARE_PAGE);
  expect(await loadKit(page)).toBeUndefined();
  await page.evaluate(async ({ email, password }) => {
    const signIn = await window.Clerk.client!.signIn.create({ identifier: email, password });
    await window.Clerk.setActive({ session: signIn.createdSessionId });
  }, account);
  await page.reload();
  expect(await loadKit(page)).toBe(account.email);
  await page.evaluate(() => window.Clerk.signOut(() => {}));
  await page.reload();
  expect(await loadKit(page)).toBeUndefined();
});

it('Google’s page leads back to the app, signed in', async () => {
  const { email } = await newAccount();
  const page = await openApp(BARE_PAGE);
  await loadKit(page);
  await page.evaluate((back) => window.Clerk.client!.signIn.__internal_future.sso({ strategy: 'oauth_google', redirectUrl: back, redirectCallbackUrl: back }), BARE_PAGE);
  await page.getByLabel('Email').fill(email);
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.waitForURL(`**${BARE_PAGE}`);
  expect(await loadKit(page)).toBe(email);
});
