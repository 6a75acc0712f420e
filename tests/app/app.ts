import { chromium, type Browser, type BrowserContextOptions, type Locator, type Page } from 'playwright-core';
import { afterAll, afterEach, expect, inject } from 'vitest';

import { testBrowser } from '../../scripts/lib/running-app.mjs';
import { becomePhoneEngine } from '../phone-engine';

export const PASSWORD = 'korvu-demo-1';
export const CODE = '424242';

/** Each file has a browser of its own: all pages of one share a clipboard, and wait for each other. */
let browser: Promise<Browser> | undefined;
const pages: Page[] = [];

/** Failures that the app itself should never write to the console. */
const faults: string[] = [];

const address = () => inject('address');

afterEach(async () => {
  await Promise.all(pages.splice(0).map((page) => page.context().close()));
  const seen = faults.splice(0);
  if (seen.length) throw new Error(`The page reported: ${seen.join('\n')}`);
});
afterAll(async () => (await browser)?.close());

/** A phone-sized page of the app, signed out. */
export async function openApp(path = '/', options: BrowserContextOptions = {}): Promise<Page> {
  const context = await (await (browser ??= chromium.launch(testBrowser))).newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, baseURL: address(), ...options });
  // Frames keep what they have: phones show those in a web view.
  await context.addInitScript(`if (window === top) (${becomePhoneEngine})()`);
  const page = await context.newPage();
  page.setDefaultTimeout(60_000);
  page.on('pageerror', (error) => faults.push(String(error)));
  pages.push(page);
  await page.goto(path);
  return page;
}

export type Account = { email: string; password: string };

let accounts = 0;

/** A new account of its own for one test, so that tests can run side by side. */
export async function newAccount(secondFactor?: 'totp' | 'phone_code' | 'email_code'): Promise<Account> {
  const account = { email: `test-${process.pid}-${Date.now()}-${accounts++}@example.com`, password: PASSWORD };
  await service('join', { ...account, secondFactor });
  return account;
}

export async function signIn(page: Page, { email, password }: Account) {
  await page.getByPlaceholder('Email').fill(email);
  await page.getByPlaceholder('Password').fill(password);
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
}

/** The app with a new account signed in, and the account's address for the switches of the service. */
export async function openSignedIn(options?: BrowserContextOptions) {
  const account = await newAccount();
  const page = await openApp('/', options);
  await signIn(page, account);
  // A page that is loaded anew before that would still be signed out.
  await page.getByRole('textbox', { name: 'Message' }).waitFor();
  return { page, account: account.email };
}

/** Waits until a press counts again where one was just made. Before that it is taken for the second of two. */
export const pressesCount = (page: Page) =>
  page.evaluate(() => new Promise((counts) => requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(counts, 410)))));

/** Takes the browser's way back. It knows of what has just come a moment later, and nobody is faster than that. */
export async function goBack(page: Page) {
  await pressesCount(page);
  await page.goBack();
}

export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** Sends a message. */
export async function say(page: Page, words: string) {
  await page.getByRole('textbox', { name: 'Message' }).fill(words);
  await button(page, 'Send').click();
}

export type Picked = { name: string; mimeType: string; buffer: Buffer };

/** A dot is a picture, too. */
export const DOT = Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==', 'base64');

/** Presses what opens the browser's picker, and chooses files there. */
export async function pick(page: Page, opener: Locator, ...files: Picked[]) {
  const chooser = page.waitForEvent('filechooser');
  await opener.click();
  await (await chooser).setFiles(files);
}

/** Adds files to the message that is being written. */
export async function attach(page: Page, row: 'Photos' | 'Files', ...files: Picked[]) {
  await button(page, 'Add photos, files and more').click();
  await pick(page, button(page, row), ...files);
}

export const hasFocus = (control: Locator) => control.evaluate((element) => element === document.activeElement);

/** All that the browser keeps of the page, but for pictures. */
export const keptIn = (page: Page) => page.evaluate(() => JSON.stringify(localStorage));

/** Waits until the phone has a copy of a thread with these words, which it makes a moment after a reply has ended. */
export const isCopied = (page: Page, words: string) =>
  expect
    .poll(() => page.evaluate(() => Object.entries(localStorage).flatMap(([key, text]) => (key.startsWith('korvu.file.copy:') ? text : []))))
    .toContainEqual(expect.stringContaining(words));

/** Takes the page its line to the backend and gives it back. Everything else can be reached. Holds from the next load on. */
export async function breakableLine(page: Page) {
  let isThere = true;
  let refused = () => {};
  const isCut = new Promise<void>((resolve) => (refused = resolve));
  await page.context().routeWebSocket(/\/sync$/, (socket) => void (isThere ? socket.connectToServer() : (refused(), socket.close())));
  return {
    /** Now, or under the next call of a function, which is lost, or only its answer is. */
    async cut(account: string, call?: string, when: 'before' | 'after' = 'before') {
      isThere = false;
      await service('cut', call ? { account, call, when } : { account });
    },
    /** Resolves once the page has tried in vain to connect again. */
    isCut: () => isCut,
    async mend() {
      isThere = true;
      await page.evaluate(() => dispatchEvent(new Event('online')));
    },
  };
}

/** Has the page open windows as Safari does: only in a press itself, not once something has been awaited. */
export const openOnlyInPresses = (page: Page) =>
  page.evaluate(() => {
    const { open } = window;
    let isPressed = false;
    const names = new Set<string>();
    addEventListener('click', () => ((isPressed = true), setTimeout(() => (isPressed = false))), true);
    window.open = (url, name = '', size) => {
      if (!isPressed && !names.has(name)) return null;
      if (name) names.add(name);
      return open.call(window, url, name, size);
    };
  });

/** Real touch: each point is a finger. */
export async function fingers(page: Page) {
  const devtools = await page.context().newCDPSession(page);
  return (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: [x: number, y: number][]) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(([x, y], id) => ({ x, y, id })) });
}

/** Gives how often React has changed the page since it was last loaded. Holds from the next load on. */
export async function countDrawings(page: Page) {
  await page.addInitScript(() => {
    const drawings = { count: 0 };
    const nothing = () => {};
    const hook = { supportsFiber: true, inject: () => 1, onCommitFiberUnmount: nothing, onPostCommitFiberRoot: nothing };
    Object.assign(window, { drawings, __REACT_DEVTOOLS_GLOBAL_HOOK__: { ...hook, onCommitFiberRoot: () => (drawings.count += 1) } });
  });
  return () => page.evaluate(() => (window as unknown as { drawings: { count: number } }).drawings.count);
}

/** A thread in the thread list, found by its title. Marks and its date follow the title. */
export const threadRow = (page: Page, title: string) => page.getByRole('button', { name: new RegExp(`^${title}, `) });

/** Opens a thread from the thread list. */
export async function openFromList(page: Page, title: string) {
  await button(page, 'Open sidebar').click();
  await threadRow(page, title).click();
}

/** Turns a switch of the local service, such as `delay` or `cut`. */
export async function service(name: string, body: object = {}) {
  const answer = await fetch(`${address()}/service/${name}`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(body),
  });
  if (!answer.ok) throw new Error(`The service refused ${name}: ${await answer.text()}`);
  return answer.json().catch(() => undefined);
}

/** Has the page note what screen readers are given to say, if it is where they listen. Holds from the next load on. */
export async function hearAnnouncements(page: Page) {
  await page.addInitScript(() => {
    const heard: string[] = [];
    Object.assign(window, { heard });
    const { attachShadow } = Element.prototype;
    Element.prototype.attachShadow = function (options) {
      const root = attachShadow.call(this, options);
      const look = () => {
        const region = root.querySelector('[aria-live]');
        const dialog = [...document.querySelectorAll('dialog:modal')].at(-1);
        if (region?.textContent && !this.closest('[inert], [aria-hidden=true]') && (!dialog || dialog.contains(this))) heard.push(region.textContent);
      };
      new MutationObserver(look).observe(root, { childList: true, subtree: true });
      return root;
    };
  });
  await page.reload();
  return () => page.evaluate(() => (window as unknown as { heard: string[] }).heard);
}
