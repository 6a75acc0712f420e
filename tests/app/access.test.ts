import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { button, openApp, openSignedIn, say, service } from './app';

/** What somebody who can't see the page, or doesn't touch it, would not get on with. */
const faultsOf = (page: Page) =>
  page.evaluate(() => {
    const CONTROLS = `a[href], button, input, select, textarea, [role=dialog], ${['button', 'link', 'switch', 'checkbox', 'radio', 'tab', 'slider']
      .map((role) => `[role=${role}]`)
      .join(', ')}`;
    const isThere = (element: Element) => !element.closest('[inert], [aria-hidden=true]') && element.checkVisibility({ visibilityProperty: true });
    const nameOf = (element: Element) =>
      [element.getAttribute('aria-label'), element.getAttribute('placeholder'), element.matches('[role=dialog]') ? '' : element.textContent]
        .join('')
        .trim();
    const outline = (element: Element) => (element.cloneNode() as Element).outerHTML.replace(/ (class|style)="[^"]*"/g, '');

    const controls = [...document.querySelectorAll(CONTROLS)].filter(isThere);
    const within = controls.filter((control) => control.parentElement?.closest('a[href], button, [role=button], [role=link]'));
    return [
      ...controls.filter((control) => !nameOf(control)).map((control) => `nameless: ${outline(control)}`),
      ...within.map((control) => `in another control: ${outline(control)}`),
      ...[...document.querySelectorAll('img:not([alt])')].filter(isThere).map((picture) => `read out by its address: ${outline(picture)}`),
    ];
  });

it('every control of the chief pages has a name, and none lies in another', async () => {
  const signIn = await openApp();
  await button(signIn, 'Sign in').waitFor();
  expect(await faultsOf(signIn)).toEqual([]);

  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await button(page, 'Add photos, files and more').click();
  await button(page, 'Files').waitFor();
  expect(await faultsOf(page)).toEqual([]);
  await page.keyboard.press('Escape');
  await say(page, 'show blocks');
  await button(page, 'Retry').waitFor();
  expect(await faultsOf(page)).toEqual([]);
  await button(page, 'Open sidebar').click();
  await button(page, 'Back to Chat').waitFor();
  expect(await faultsOf(page)).toEqual([]);

  const pages = {
    '/settings': 'Settings',
    '/settings?section=general': 'General',
    '/settings?section=personalization': 'Personalization',
    '/settings?section=integrations&page=store': 'Integrations',
    '/library': 'Library',
  };
  for (const [address, title] of Object.entries(pages)) {
    await page.goto(address);
    await page.getByRole('heading', { name: title, exact: true }).first().waitFor();
    await page.getByRole('dialog').first().waitFor();
    expect(await faultsOf(page), address).toEqual([]);
  }
});

it('keys go round in a page of settings, and back to the row that opened it', async () => {
  const { page } = await openSignedIn();
  await page.goto('/settings');
  const row = button(page, 'General');
  await row.focus();
  await page.keyboard.press('Enter');
  const instructions = page.locator('textarea:not([inert] *)').last();
  const hasFocus = (control: typeof row) => control.evaluate((element) => element === document.activeElement);
  await page.getByRole('switch', { name: 'Home suggestions' }).focus();
  // Reaching the field scrolls the page, which must not take the focus from it.
  await page.keyboard.press('Tab');
  await page.waitForTimeout(300);
  expect(await hasFocus(instructions)).toBe(true);
  await page.keyboard.press('Tab');
  const back = button(page, 'Back').last();
  expect(await hasFocus(back)).toBe(true);
  await page.keyboard.press('Enter');
  await expect.poll(() => hasFocus(row)).toBe(true);
});

it('the menu of a sent message opens with the Enter key', async () => {
  const { page } = await openSignedIn();
  await say(page, 'show dusk');
  await page.getByRole('group', { name: 'show dusk' }).focus();
  await page.keyboard.press('Enter');
  await button(page, 'Share').waitFor();
});
