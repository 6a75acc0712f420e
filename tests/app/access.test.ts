/*
 * Tests in a browser that the app can be used by keyboard and by screen reader. They cover names
 * of controls, where the focus goes when something opens or disappears, what is announced, and
 * what stays visible with forced colours. Most steps press keys or set the focus and then ask the
 * page which element holds it. Focus and scrolling settle late, so many checks are polled, while a
 * fixed wait serves where something must not happen.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { button, hasFocus, hearAnnouncements, newAccount, openApp, openSignedIn, PASSWORD, pressesCount, say, service } from './app';

/** What somebody who can't see the page, or doesn't touch it, would not get on with. */
const faultsOf = (page: Page) =>
  page.evaluate(() => {
    // All these helpers stand inside the callback because it is sent to the browser as text and
    // can't reach anything outside itself.
    const CONTROLS = `a[href], button, input, select, textarea, [role=dialog], ${['button', 'link', 'switch', 'checkbox', 'radio', 'tab', 'slider']
      .map((role) => `[role=${role}]`)
      .join(', ')}`;
    // Leaves out what a screen reader doesn't meet: inert or hidden subtrees, and elements that
    // styles have hidden, including by visibility.
    const isThere = (element: Element) => !element.closest('[inert], [aria-hidden=true]') && element.checkVisibility({ visibilityProperty: true });
    // Missing attributes join as empty text. The text of a dialog doesn't count, since its content
    // would otherwise pass for a name; it needs a label of its own.
    const nameOf = (element: Element) =>
      [element.getAttribute('aria-label'), element.getAttribute('placeholder'), element.matches('[role=dialog]') ? '' : element.textContent]
        .join('')
        .trim();
    // The clone has no children, so a fault is reported as one short tag without its classes and
    // styles.
    const outline = (element: Element) => (element.cloneNode() as Element).outerHTML.replace(/ (class|style)="[^"]*"/g, '');

    const controls = [...document.querySelectorAll(CONTROLS)].filter(isThere);
    // The search starts at the parent, because closest would also match the control itself.
    const within = controls.filter((control) => control.parentElement?.closest('a[href], button, [role=button], [role=link]'));
    return [
      ...controls.filter((control) => !nameOf(control)).map((control) => `nameless: ${outline(control)}`),
      ...within.map((control) => `in another control: ${outline(control)}`),
      ...[...document.querySelectorAll('img:not([alt])')].filter(isThere).map((picture) => `read out by its address: ${outline(picture)}`),
    ];
  });

// The same check is repeated in each state of the page, since a menu, a reply or the sidebar
// brings controls that weren't there before.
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
  // Heading and dialog are waited for first, or the check could pass on a page that is still
  // empty. The address goes along as the message, so that a failure tells which page it was.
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
  // A locator is looked up anew at each use, so it can be made before the page has the field.
  // Fields on an inert page underneath don't match.
  const instructions = page.locator('textarea:not([inert] *)').last();
  await page.getByRole('switch', { name: 'Home suggestions' }).focus();
  // Reaching the field scrolls the page, which must not take the focus from it.
  await page.keyboard.press('Tab');
  // Asked once after a pause and not polled: a poll would succeed at once, before the scrolling
  // had a chance to take the focus.
  await page.waitForTimeout(300);
  expect(await hasFocus(instructions)).toBe(true);
  await page.keyboard.press('Tab');
  // The field is the last stop, so the next Tab wraps round to the top of the page.
  const back = button(page, 'Back').last();
  expect(await hasFocus(back)).toBe(true);
  await page.keyboard.press('Enter');
  await expect.poll(() => hasFocus(row)).toBe(true);
});

it('keys scroll a dialog that a mouse has opened, and one whose bar has the focus', async () => {
  // The low window leaves more content than fits, so that there is something to scroll.
  const { page } = await openSignedIn({ viewport: { width: 1280, height: 600 }, reducedMotion: 'reduce' });
  await button(page, 'Settings').click();
  const profile = page.getByRole('button', { name: 'Profile' });
  // Scrolling down moves the Profile button up, so a smaller number means further down.
  const top = async () => (await profile.boundingBox())!.y;
  await profile.waitFor();
  const first = await top();
  // A dialog that still comes, and a browser that still scrolls, may take no notice.
  const press = (key: string) => async () => {
    await page.keyboard.press(key);
    return top();
  };
  // With null the focus stays where the mouse click left it; in the second round it is put on the
  // Close button first. Home must then bring the dialog back to exactly where it began, which also
  // readies it for the next round.
  for (const [key, focus] of [['Space', null], ['PageDown', 'Close']] as const) {
    if (focus) await button(page, focus).focus();
    await expect.poll(press(key), { interval: 300 }).toBeLessThan(first - 100);
    await expect.poll(press('Home'), { interval: 300 }).toBe(first);
  }
});

it('the menu of a sent message opens with the Enter key', async () => {
  const { page } = await openSignedIn();
  await say(page, 'show dusk');
  // The bubble is a group named by the words of its message.
  await page.getByRole('group', { name: 'show dusk' }).focus();
  await page.keyboard.press('Enter');
  await button(page, 'Share').waitFor();
});

/**
 * Gives the label of the focused element, or null if it has none.
 */
const focused = (page: Page) => page.evaluate(() => document.activeElement?.getAttribute('aria-label') ?? null);

it('keys go on where they were after a search and an edit', async () => {
  const { page, account } = await openSignedIn({ hasTouch: false });
  await service('pace', { account, pace: 10 });
  await button(page, 'Open sidebar').press('Enter');
  await button(page, 'Search threads').press('Enter');
  await page.getByRole('textbox', { name: 'Search threads' }).fill('tide');
  await button(page, 'Clear search').press('Enter');
  // Clear search disappears once pressed, and the focus must not be lost with it.
  await expect.poll(() => focused(page)).toBe('Search threads');
  await page.keyboard.press('Tab');
  // This Escape ends just the search; the sidebar stays open until the next one.
  await page.keyboard.press('Escape');
  // The list is still there, and so is the button that began the search.
  await expect.poll(() => hasFocus(button(page, 'Search threads'))).toBe(true);
  await page.keyboard.press('Escape');

  await say(page, 'show dusk');
  await button(page, 'Retry').waitFor();
  const bubble = page.getByRole('group', { name: 'show dusk' });
  // The order matters. Escape leaves the message as it was, so the bubble is still found under its
  // old name in the second round; Enter changes that name.
  for (const end of ['Escape', 'Enter']) {
    await bubble.press('Enter');
    await button(page, 'Edit').waitFor();
    await pressesCount(page);
    await button(page, 'Edit').press('Enter');
    const field = page.getByRole('textbox', { name: 'Edit message' });
    await field.fill('show night');
    await field.press(end);
    // Escape with changed words asks before it throws them away.
    if (end === 'Escape') await button(page, 'Discard').click();
    await field.waitFor({ state: 'detached' });
    // The focus must return to the bubble, whose label is the old text after a discard and the new
    // one after sending.
    const words = end === 'Escape' ? 'show dusk' : 'show night';
    await expect.poll(() => focused(page)).toBe(words);
  }
});

// Signs in by hand with the keys, because where the focus goes after signing in is part of the
// test.
it('what was pressed and goes leaves the keys near, and never on a button', async () => {
  const account = await newAccount();
  const page = await openApp('/', { hasTouch: false });
  // Matches the tag and the text of the focused element together, such as "H1" followed by a
  // title.
  const isIn = (words: RegExp) =>
    expect.poll(() => page.evaluate(() => `${document.activeElement?.tagName} ${document.activeElement?.textContent}`)).toMatch(words);
  await page.getByPlaceholder('Email').fill(account.email);
  await page.getByPlaceholder('Password').fill(PASSWORD);
  await page.getByPlaceholder('Password').press('Enter');
  await isIn(/^H1 .+/);

  await service('pace', { account: account.email, pace: 10 });
  await say(page, 'show error');
  await button(page, 'Try again').press('Enter');
  // The s flag lets the dot run across line breaks in the reply.
  await isIn(/^DIV .*This reply begins/s);

  await page.goto('/settings?section=memory');
  const forget = page.getByRole('button', { name: 'Forget', exact: true });
  await page.getByPlaceholder('Search memories').fill('choir');
  await page.getByText('Results').waitFor();
  await pressesCount(page);
  const count = await forget.count();
  // Counting starts at 0, so this forgets the second result, and the third moves up into its
  // place.
  await forget.nth(1).press('Enter');
  await expect.poll(() => forget.count()).toBe(count - 1);
  // The row itself that has moved up.
  await expect.poll(() => forget.nth(1).evaluate((button) => button !== document.activeElement && document.activeElement?.contains(button))).toBe(true);
  await isIn(/^DIV Forget.*choir/s);
  // The focus is on the row and not on its button, so a second Enter must not forget the next
  // memory too. That nothing happens can't be polled for, hence the full second of waiting.
  await page.keyboard.press('Enter');
  await page.waitForTimeout(1000);
  expect(await forget.count()).toBe(count - 1);
  // From the row, one Tab leads to something that can be pressed.
  await page.keyboard.press('Tab');
  expect(await page.evaluate(() => document.activeElement?.getAttribute('role') ?? document.activeElement?.tagName)).toMatch(/button|link/i);
});

it('reads a reply out once it is written, and an error only when it comes', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  // The accessibility tree shows what a screen reader is given, which the page's own markup
  // doesn't tell directly.
  const devtools = await page.context().newCDPSession(page);
  const readOut = async () => {
    const { nodes } = await devtools.send('Accessibility.getFullAXTree');
    // Takes the first polite live region and joins the names of its direct children. Without such
    // a region the result is empty text.
    const live = nodes.find(({ properties }) => properties?.some(({ name, value }) => name === 'live' && value.value === 'polite'));
    return nodes.filter(({ parentId }) => live && parentId === live.nodeId).map(({ name }) => String(name?.value)).join();
  };
  await say(page, 'show dusk');
  // Both ends of the reply are anchored, so a half-written one doesn't match.
  await expect.poll(readOut, { interval: 100 }).toMatch(/^Because the blue.*below after the sun has already left you\.$/s);

  const signIn = await openApp();
  // Listening starts before the mistake is made, so that its announcement isn't missed.
  const heard = await hearAnnouncements(signIn);
  await button(signIn, 'Sign up').click();
  const email = signIn.getByRole('textbox', { name: 'Email' });
  await email.fill('ada@korvu');
  await email.press('Enter');
  await signIn.getByPlaceholder('Password').press('Enter');
  await expect.poll(heard).toContain('Enter a valid email address.');
  await email.fill('ada@korvu.app');
  await signIn.getByPlaceholder('Password').fill(PASSWORD);
  await signIn.getByPlaceholder('Password').press('Enter');
  await signIn.getByRole('textbox', { name: 'Verification code' }).waitFor();
  // The next step has been reached by now, so a repeat during the correction would be in the list
  // and make it two.
  expect((await heard()).filter((words) => words === 'Enter a valid email address.')).toHaveLength(1);
});

it('the buttons under a long reply are not covered', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show markdown');
  await button(page, 'Retry').waitFor();
  await button(page, 'Scroll to bottom').click();
  const copy = button(page, 'Copy');
  // Asks which element lies on top at the middle of the button: with x 100 and width 40 that is at
  // 120. A cover gives another element, and a point outside the window gives null; both count as
  // not free.
  const isFree = () =>
    copy.evaluate((element) => {
      const { x, y, width, height } = element.getBoundingClientRect();
      return element.contains(document.elementFromPoint(x + width / 2, y + height / 2));
    });
  await expect.poll(isFree).toBe(true);
});

it('cards and round buttons show all round that keys have reached them', async () => {
  const { page, account } = await openSignedIn({ hasTouch: false, reducedMotion: 'reduce' });
  await service('pace', { account, pace: 10 });
  await say(page, 'show document');
  await page.getByText('The sign goes on the door.').waitFor();
  // A key comes first so that the browser treats the focus set below as one reached by keyboard,
  // and shows its ring.
  await page.keyboard.press('Tab');
  for (const name of [/^Running an open workshop,/, /^Open Running an open workshop$/]) {
    const part = page.getByRole('button', { name });
    await part.scrollIntoViewIfNeeded();
    const { x, y, width } = (await part.boundingBox())!;
    // A strip 4 wide and 8 high across the middle of the top edge. With the edge at 200 it runs
    // from 196 to 204, half outside and half inside.
    const edge = () => page.screenshot({ clip: { x: x + width / 2, y: y - 4, width: 4, height: 8 } });
    const before = await edge();
    await part.focus();
    // Any differing byte between the two pictures means that the focus shows at this edge.
    expect((await edge()).equals(before)).toBe(false);
  }
});

// Forced colours replace backgrounds with those of the system, so parts told apart by background
// alone can vanish.
it('sliders, bars and the keys of charts are seen with forced colours', async () => {
  const { page, account } = await openSignedIn({ forcedColors: 'active' });
  await service('pace', { account, pace: 10 });
  await say(page, 'show blocks');
  for (const part of [page.getByRole('slider', { name: 'Each month' }), page.getByRole('progressbar', { name: 'Of a new roof' })]) {
    // Collects the backgrounds of everything inside, since the part that shows the value is a
    // nested element.
    const grounds = await part.evaluate((element) => [...element.querySelectorAll('*')].map((bar) => getComputedStyle(bar).backgroundColor));
    expect(grounds).toContain('rgb(13, 13, 13)');
  }
  await say(page, 'show charts');
  const colors = ['North', 'South'].map((name) =>
    button(page, name).evaluate((key) => getComputedStyle(key.querySelector('div')!).backgroundColor),
  );
  // If both keys were given the same colour the set would hold one entry, and the series couldn't
  // be told apart.
  expect(new Set(await Promise.all(colors)).size).toBe(2);
});
