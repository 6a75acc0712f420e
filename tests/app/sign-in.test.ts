import type { Clerk } from '@clerk/clerk-js';
import type { Page, Route } from 'playwright-core';
import { expect, it } from 'vitest';

import { CODE, newAccount, openApp, openOnlyInPresses, PASSWORD, signIn } from './app';

declare const window: { Clerk: Clerk };

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const home = (page: Page) => page.waitForURL((url) => url.pathname === '/');

it('asks for the second factor, and again after a wrong code', async () => {
  const page = await openApp();
  await signIn(page, await newAccount('phone_code'));
  const code = page.getByLabel('Verification code');
  await code.fill('111111');
  await page.getByText('Incorrect code.').waitFor();
  expect(await code.inputValue()).toBe('');
  await code.fill(CODE);
  await home(page);
});

it('takes a code whose digits are composed as Japanese words are', async () => {
  const page = await openApp();
  await signIn(page, await newAccount('phone_code'));
  await page.getByLabel('Verification code').focus();
  const keyboard = await page.context().newCDPSession(page);
  for (let typed = 1; typed <= CODE.length; typed++) {
    const text = '４２４２４２'.slice(0, typed);
    await keyboard.send('Input.imeSetComposition', { text, selectionStart: typed, selectionEnd: typed });
  }
  await home(page);
});

it('lets in who lost the connection right after the password was accepted', async () => {
  const account = await newAccount();
  const page = await openApp();
  let isLost = false;
  await page.route('**/auth/v1/client/**', async (route) => {
    if (isLost) return route.abort('internetdisconnected');
    const answer = await route.fetch();
    isLost = route.request().url().includes('/sign_ins');
    return route.fulfill({ response: answer });
  });
  await signIn(page, account);
  await page.getByText("Couldn't connect.").waitFor();
  await page.unroute('**/auth/v1/client/**');
  await press(page, 'Sign in');
  await home(page);
});

it('leads back to the second factor from a password that was reset', async () => {
  const { email } = await newAccount('phone_code');
  const page = await openApp();
  await page.getByLabel('Email').fill(email);
  await press(page, 'Forgot password?');
  await press(page, 'Send code');
  await page.getByLabel('Verification code').fill(CODE);
  await page.getByLabel('New password').fill(`${PASSWORD}-new`);
  await press(page, 'Reset password');
  await page.waitForURL('**/two-step*');
  await press(page, 'Back');
  await page.waitForURL('**/reset-password*');
  await press(page, 'Reset password');
  await page.waitForURL('**/two-step*');
  await page.getByLabel('Verification code').last().fill(CODE);
  await home(page);
});

async function signUp() {
  const page = await openApp();
  await press(page, 'Sign up');
  await page.getByLabel('Email').fill(`new-${Date.now()}@example.com`);
  await page.getByLabel('Password', { exact: true }).fill(PASSWORD);
  await press(page, 'Create account');
  return page;
}

it('has a new account verify its address', async () => {
  const page = await signUp();
  await page.getByLabel('Verification code').fill(CODE);
  await home(page);
});

it('lets a new person in when the answer to their code was lost', async () => {
  const page = await signUp();
  const lose = async (route: Route) => {
    await route.fetch();
    await route.abort('connectionreset');
  };
  await page.route('**/attempt_verification?*', lose, { times: 1 });
  await page.getByLabel('Verification code').fill(CODE);
  await page.getByText("Couldn't connect.").waitFor();
  await press(page, 'Verify');
  await home(page);
});

it('lets in who has forgotten the password, once the new one is strong enough', async () => {
  const { email } = await newAccount();
  const page = await openApp();
  await page.getByLabel('Email').fill(email);
  await press(page, 'Forgot password?');
  await press(page, 'Send code');
  await page.getByLabel('Verification code').fill(CODE);
  await page.getByLabel('New password').fill('password');
  await press(page, 'Reset password');
  await page.getByText('This password has appeared in a data breach.').waitFor();
  await page.getByLabel('New password').fill(`${PASSWORD}-new`);
  await press(page, 'Reset password');
  await home(page);
});

it('signs in with Google, and stays as it was when its window is closed', async () => {
  const { email } = await newAccount();
  const page = await openApp();
  await openOnlyInPresses(page);
  const askGoogle = async () => {
    const [google] = await Promise.all([page.waitForEvent('popup'), press(page, 'Continue with Google')]);
    await google.getByLabel('Email').fill(email);
    return google;
  };
  await (await askGoogle()).close();
  await page.getByRole('button', { name: 'Sign in', exact: true, disabled: false }).waitFor();
  expect(await page.getByText(/couldn.t|wrong|try again/i).count()).toBe(0);
  await press(await askGoogle(), 'Continue');
  await home(page);
});

it('leaves nothing of a person on the device who signs out', async () => {
  const page = await openApp();
  await signIn(page, await newAccount());
  await home(page);
  const keptFiles = () => page.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('korvu.file.')).length);
  await expect.poll(keptFiles).toBeGreaterThan(0);
  await page.evaluate(() => window.Clerk.signOut());
  await page.waitForURL('**/sign-in');
  await expect.poll(keptFiles).toBe(0);
});

it('lets nobody into the account of somebody else, who signed in in another tab', async () => {
  const [first, second] = [await newAccount(), await newAccount()];
  const page = await openApp('/redeem/FIRST-1');
  const other = await page.context().newPage();
  await other.goto('/redeem/FIRST-1');
  await other.getByPlaceholder('Email').waitFor();
  await signIn(page, first);
  await page.waitForURL('**/redeem/FIRST-1');

  await signIn(other, second);
  await other.getByText('An account is signed in on this device already.').waitFor();
  expect(new URL(other.url()).pathname).toBe('/sign-in');
  await page.evaluate(() => window.Clerk.signOut());
  await page.waitForURL('**/sign-in');
  // The code has led the first one to its sheet. It is nobody else's.
  await press(other, 'Sign in');
  await home(other);
  await other.getByRole('textbox', { name: 'Message' }).waitFor();
  await other.waitForTimeout(1500);
  expect(new URL(other.url()).pathname).toBe('/');
});
