/*
 * Tests the settings of an account in the browser: profile, email, password, two-step sign-in,
 * connected accounts, preferences and devices. Most begin by signing in a fresh account and
 * clicking through rows to the page in question. Some open a second browser or tab to see that
 * changes, sign-outs and deletions arrive there. Others lose an answer, cut the connection or
 * write from elsewhere, and check that the page still ends up with what the server holds.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { button, CODE, DOT, keptIn, newAccount, openApp, openOnlyInPresses, PASSWORD, pick, service, signIn, type Account } from './app';

/** The settings of someone who is signed in, opened at a page. */
async function openSettings(account: Account, ...rows: RegExp[]): Promise<Page> {
  // The message field shows that signing in is complete; leaving for the settings earlier could
  // interrupt it.
  const page = await openApp();
  await signIn(page, account);
  await page.getByRole('textbox', { name: 'Message' }).waitFor();
  await page.goto('/settings');
  // Rows are pressed in the order given, each on the page that the one before has opened.
  for (const name of rows) await row(page, name).click();
  return page;
}

/** A row of the page on top that opens a page or a menu. */
const row = (page: Page, name: RegExp) => page.getByRole('button', { name }).and(page.locator(':not([inert] *)'));
/**
 * Pages underneath stay in the document, so the last match is the one on top. The same holds for
 * the fields below.
 */
const back = (page: Page) => button(page, 'Back').last().click();
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true }).last();
/**
 * Looks inside the alert alone, as the button that raised it can have the same name.
 */
const answer = (page: Page, name: string) => page.getByRole('alertdialog').getByRole('button', { name, exact: true }).click();

it('shows changes of the account in another browser, and refusals beside what was refused', async () => {
  const account = await newAccount();
  const page = await openSettings(account, /^Profile$/);
  // Stays on the first page of the settings and is never reloaded, so what appears there has come
  // by itself.
  const other = await openSettings(account);

  await field(page, 'First name').fill(' Bea ');
  await field(page, 'Last name').fill('Lund');
  await field(page, 'Last name').press('Enter');
  await other.getByText('Bea Lund').waitFor();
  // The spaces typed around the name are dropped, in the field as well.
  await expect.poll(() => field(page, 'First name').inputValue()).toBe('Bea');

  await row(page, /^Profile photo/).click();
  await pick(page, button(page, 'Choose photo'), { name: 'me.png', mimeType: 'image/png', buffer: DOT });
  await other.locator('img[src*="/pictures/"]').first().waitFor();

  await row(page, /^Email/).click();
  await field(page, 'Email').fill('demo@example.com');
  await button(page, 'Send code').click();
  await page.getByText('An account with this email already exists.').waitFor();
  // Built from the fresh account's own address, so that it doesn't collide with other runs.
  const second = `second-${account.email}`;
  await field(page, 'Email').fill(second);
  await button(page, 'Send code').click();
  // A code that was asked for and given up must not stand in the way of asking again.
  await button(page, 'Cancel').click();
  await button(page, 'Send code').click();
  await field(page, 'Verification code').fill('111 111');
  await page.getByText('Incorrect code.').waitFor();
  // The space in the middle of the code is accepted.
  await field(page, 'Verification code').fill('424 242');
  await row(page, new RegExp(`^${second}$`)).click();
  await button(page, 'Make primary').click();
  await other.getByText(new RegExp(`^${second}`)).waitFor();
  await back(page);

  await row(page, /^Password/).click();
  await field(page, 'Current password').fill('wrong');
  await field(page, 'New password').fill('korvu-demo-2');
  await field(page, 'Confirm new password').fill('korvu-demo-2');
  await button(page, 'Change password').click();
  await page.getByText('Incorrect password.').waitFor();
  // The new password isn't typed again: the refusal must have left both of its fields filled.
  await field(page, 'Current password').fill(PASSWORD);
  await button(page, 'Change password').click();
  await page.getByRole('alertdialog', { name: 'Password changed' }).getByRole('button').click();
  // A changed password signs out the other browser.
  await other.waitForURL('**/sign-in');
});

it('finds out what has been done when the answer to a change is lost', async () => {
  const account = await newAccount();
  const page = await openSettings(account, /^Profile$/, /^Email/);
  // Loses the answer to the next matching call and to no later one. By default the request is
  // carried out first, so the server has changed and the page doesn't know; with false it never
  // gets there. It has to be in place before the button is pressed.
  const loseNext = (call: string, arrives = true) =>
    page.route(
      `**/${call}?*`,
      async (route) => {
        if (arrives) await route.fetch();
        await route.abort('connectionreset');
      },
      { times: 1 },
    );
  const second = `second-${account.email}`;
  await field(page, 'Email').fill(second);
  await button(page, 'Send code').click();
  await loseNext('attempt_verification');
  await field(page, 'Verification code').fill(CODE);
  // The code did count although its answer was lost, so the page must move on and offer an empty
  // field instead of an error.
  await page.getByText('Add an email').waitFor();
  expect(await field(page, 'Email').inputValue()).toBe('');
  await back(page);

  await row(page, /^Password/).click();
  await field(page, 'Current password').fill(PASSWORD);
  const tryPassword = async (text: string) => {
    await field(page, 'New password').fill(text);
    await field(page, 'Confirm new password').fill(text);
    await button(page, 'Change password').click();
  };
  await loseNext('change_password', false);
  await tryPassword('korvu-demo-2');
  await page.getByText("Couldn't connect.").waitFor();
  // A refusal by the server in between must show its own words, not those of the lost connection.
  await tryPassword('password1');
  await page.getByText('This password has appeared in a data breach.').waitFor();
  await loseNext('change_password');
  await tryPassword('korvu-demo-2');
  await page.getByText("Couldn't connect.").waitFor();
  // The password has already changed, so the current one in the field is now the old one. Pressing
  // again must still end in success and not in a complaint about a wrong password.
  await button(page, 'Change password').click();
  await page.getByRole('alertdialog', { name: 'Password changed' }).waitFor();
});

it('asks who the person is, keeps what they typed meanwhile, and deletes the account only then', async () => {
  const account = await newAccount();
  const page = await openSettings(account, /^Profile$/, /^Email/);
  // A second tab of the same browser, which shares its storage. The draft left there shows later
  // whether deletion clears it.
  const other = await page.context().newPage();
  await other.goto('/');
  await other.getByRole('textbox', { name: 'Message' }).fill('Half a secret');
  await expect.poll(() => keptIn(page)).toContain('Half a secret');
  await page.bringToFront();
  // From here the change of email asks for the password first, which the next steps rely on.
  await service('doubt', { account: account.email });
  await field(page, 'Email').fill('new@example.com');
  await button(page, 'Send code').click();
  await page.getByText('Enter your password to change your email.').waitFor();
  await button(page, 'Cancel').click();
  // Cancelling the question must not cost what was typed before it.
  await expect.poll(() => field(page, 'Email').inputValue()).toBe('new@example.com');
  await back(page);

  await row(page, /^Two-step/).click();
  await button(page, 'Set up authenticator app').click();
  await field(page, 'Password').fill(PASSWORD);
  await button(page, 'Continue').click();
  await field(page, 'Verification code').fill(CODE);
  // Setting up the second step yields the backup code that is used for the deletion below.
  await page.getByText('backup-0001').waitFor();
  await back(page);

  await service('doubt', { account: account.email });
  // Half a code that is never sent; it is there to show that the page survives the question.
  await field(page, 'Prize code').fill('KORVU-');
  // Goes through both confirmations and stops at a wrong code, so the account still exists when it
  // returns. That allows it to run twice.
  const askForDeletion = async () => {
    await button(page, 'Delete account').click();
    await answer(page, 'Continue');
    await answer(page, 'Delete account');
    await field(page, 'Verification code').fill('111111');
    await page.getByText('Incorrect code.').waitFor();
  };
  await askForDeletion();
  await button(page, 'Cancel').click();
  expect(await field(page, 'Prize code').inputValue()).toBe('KORVU-');
  await askForDeletion();
  // For who has lost their authenticator.
  await button(page, 'Use a backup code').click();
  await field(page, 'Backup code').fill('backup-0001');
  await field(page, 'Backup code').press('Enter');
  await page.waitForURL('**/sign-in');
  // The tab that did nothing must leave too.
  await other.waitForURL('**/sign-in');
  expect(await keptIn(page)).not.toContain('Half a secret');
  await signIn(page, account);
  // The same email and password no longer lead anywhere, which shows that the account itself is
  // gone and not just the session.
  await page.getByText('No account found with this email.').waitFor();
});

it('connects an account that an abandoned try has left unfinished', async () => {
  const page = await openSettings(await newAccount(), /^Profile$/, /^Connected accounts/);
  await openOnlyInPresses(page);
  const connect = async () => {
    // The wait begins before the press, or a popup that opens quickly would be missed.
    const popup = page.waitForEvent('popup');
    await row(page, /^Connect Google/).click();
    await answer(page, 'Open page');
    return popup;
  };
  // Closing the first popup leaves a connection begun but not finished, and the second try has to
  // get past it.
  await (await connect()).close();
  const google = await connect();
  // The time in the address makes it new on each run.
  await google.getByLabel('Email').fill(`google-${Date.now()}@example.com`);
  await google.getByRole('button', { name: 'Continue' }).click();
  await row(page, /^Google, /).click();
  await button(page, 'Disconnect').click();
  await answer(page, 'Disconnect');
  await row(page, /^Connect Google/).waitFor();
});

it('lets no older preferences come back over newer ones', async () => {
  const account = await newAccount();
  // The second opens after the first, and both show the same page of the same account.
  const [page, other] = [await openSettings(account, /^General$/), await openSettings(account, /^General$/)];
  const preferences = (of: Page) => of.getByRole('textbox', { name: 'Your preferences' });
  await preferences(page).fill('  Long answers');
  await expect.poll(() => preferences(other).inputValue()).toBe('Long answers');
  await preferences(page).fill('Short answers');
  // Leaves right after typing, so the text has to be saved even though its page is closing.
  await back(page);
  await expect.poll(() => preferences(other).inputValue()).toBe('Short answers');
  await back(other);
  await row(page, /^General$/).click();
  // Opening the page again must show the newer text, not the one that was there when it was first
  // filled.
  await expect.poll(() => preferences(page).inputValue()).toBe('Short answers');
});

it('tells by how much preferences are too long that two devices have filled, and saves them once they are shorter', async () => {
  const account = await newAccount();
  const page = await openSettings(account, /^General$/);
  const preferences = page.getByRole('textbox', { name: 'Your preferences' });
  // Asks the service itself and not the page, so it tells what is really saved. Without a record
  // it gives undefined.
  const stored = async () => ((await service('elsewhere', { account: account.email, query: 'preferences:getPreferences', args: {} })) as { text: string } | null)?.text;
  const long = 'a'.repeat(1950);
  await preferences.fill(long);
  await expect.poll(stored).toBe(long);
  await page.waitForTimeout(2500);
  await preferences.press('End');
  await preferences.pressSequentially(`\n${'m'.repeat(40)}`);
  // Each device adds a line break and 40 letters, which makes 1991 characters and is not too long
  // alone. Joined they come to 1950 + 41 + 41 = 2032, which is 32 above the limit of 2000.
  await service('elsewhere', { account: account.email, mutation: 'preferences:setPreferences', args: { text: `${long}\n${'t'.repeat(40)}` } });
  await page.getByText('32 characters too long').waitFor();
  // The text from elsewhere comes first and the line typed here follows it; neither is dropped.
  const both = `${long}\n${'t'.repeat(40)}\n${'m'.repeat(40)}`;
  expect(await preferences.inputValue()).toBe(both);
  await preferences.press('Control+Home');
  // Deleting 32 letters from the start leaves exactly 2000, and saving goes on without another
  // step.
  for (let count = 0; count < 32; count += 1) await preferences.press('Delete');
  await expect.poll(stored).toBe(both.slice(32));
});

it('says that there is no connection, and lists the devices once there is', async () => {
  const account = await newAccount();
  const page = await openSettings(account, /^Profile$/);
  // The first page has a row of this name, too.
  await field(page, 'First name').waitFor();
  await row(page, /^Devices/).click();
  await page.getByText('This device').waitFor();
  await back(page);
  await page.context().setOffline(true);
  await row(page, /^Devices/).click();
  await page.getByText("Couldn't connect.").waitFor();
  await page.context().setOffline(false);
  // The wait starts before the race, so it counts whether the list comes by itself or after the
  // press.
  const devices = page.getByText('This device').waitFor();
  // The first try may still come through, and then there is nothing to press.
  await Promise.race([button(page, 'Try again').click(), devices]);
  await devices;
});

it('a row shows its value whole, below the title where a line can’t hold both', async () => {
  // A long address on a window 360 wide, so that title and value don't fit on one line.
  const person = { email: 'maximiliane.berg@example.com', password: PASSWORD };
  await service('join', person);
  const page = await openApp('/', { viewport: { width: 360, height: 640 } });
  await signIn(page, person);
  await button(page, 'Open sidebar').waitFor();
  await page.goto('/settings?section=account');
  const value = page.getByRole('button', { name: /^Email/ }).getByText(person.email);
  await value.waitFor();
  // Text that is cut off is wider than its box; a difference of 0 means that it shows whole.
  expect(await value.evaluate((words) => words.scrollWidth - words.clientWidth)).toBe(0);
});
