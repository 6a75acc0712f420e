/*
 * These tests cover the message field: its height, what Enter does, undo and redo, messages that
 * come back after a failure, and typing or pasting while nothing has the focus. Each opens its own
 * signed-in page, and those about a real keyboard turn touch off. Keys go to the page where the
 * focus matters, while fill is used where just the text does.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { attach, button, DOT, hasFocus, openSignedIn, say, service } from './app';

const field = (page: Page) => page.getByRole('textbox', { name: 'Message' });
/**
 * Gives undefined while the field has no box, so that a poll goes on instead of failing at once.
 */
const heightOf = async (page: Page) => (await field(page).boundingBox())?.height;

it('grows with its text up to six lines, and stays above a keyboard that covers the page', async () => {
  const { page } = await openSignedIn();
  await field(page).fill('1\n2\n');
  // The last line break opens an empty third line, so the height is 3 * 22 = 66. The eight lines
  // below stop at 6 * 22 = 132.
  await expect.poll(() => heightOf(page)).toBe(3 * 22);
  await field(page).fill('1\n2\n3\n4\n5\n6\n7\n8');
  await expect.poll(() => heightOf(page)).toBe(6 * 22);
  // Without this Firefox keeps the room of two lines for one.
  expect(await field(page).evaluate((input) => getComputedStyle(input).minHeight)).toBe('0px');

  await page.evaluate(() => {
    const seen = window.visualViewport!;
    // No keyboard comes up in the test, so the visible height is overwritten and the event
    // announces it. With 500 visible, the field has to start above 500 - 132 = 368 to show all its
    // six lines.
    Object.defineProperty(seen, 'height', { value: 500 });
    seen.dispatchEvent(new Event('resize'));
  });
  await expect.poll(async () => (await field(page).boundingBox())!.y).toBeLessThan(500 - 6 * 22);
});

it('sends with the Enter of a real keyboard, but not with one that ends a composed word or chooses a mention', async () => {
  const { page } = await openSignedIn({ hasTouch: false });
  const keyboard = await page.context().newCDPSession(page);
  await field(page).focus();
  await keyboard.send('Input.imeSetComposition', { text: 'にほん', selectionStart: 3, selectionEnd: 3 });
  // This Enter comes while にほん is still being composed and belongs to the input method. Had it
  // sent the message, the text expected further down would not be whole.
  await keyboard.send('Input.dispatchKeyEvent', { type: 'keyDown', key: 'Enter', windowsVirtualKeyCode: 229 });
  await keyboard.send('Input.insertText', { text: '日本' });
  await page.keyboard.press('Shift+Enter');
  await page.keyboard.type('a @wor');
  await page.getByRole('button', { name: /^Workshop, / }).waitFor();
  await page.keyboard.press('ArrowDown');
  // With the suggestions open, Enter takes the chosen one. The Enter after the check finds them
  // closed and sends.
  await page.keyboard.press('Enter');
  await expect.poll(() => field(page).inputValue()).toBe('日本\na @Workshop ');
  await page.keyboard.press('Enter');
  await page.getByText('日本\na @Workshop').first().waitFor();
  expect(await field(page).inputValue()).toBe('');
});

it('takes back and brings back what was typed, also after a message was sent and a picture’s tag deleted', async () => {
  const { page } = await openSignedIn({ hasTouch: false });
  await field(page).click();
  await page.keyboard.type('the first one');
  await page.keyboard.press('Enter');
  await expect.poll(() => field(page).inputValue()).toBe('');
  // Presses the keys one after the other and gives the text that they leave.
  const after = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
    return field(page).inputValue();
  };
  const [UNDO, REDO] = ['Control+Z', 'Control+Shift+Z'];
  await page.keyboard.type('the next');
  // Undo must stop at the empty field, however many steps the typing made, and not bring back "the
  // first one", which has been sent.
  expect(await after(UNDO, UNDO, UNDO, UNDO)).toBe('');
  expect(await after(REDO, REDO, REDO, REDO)).toBe('the next');

  await attach(page, 'Photos', { name: 'sea.png', mimeType: 'image/png', buffer: DOT });
  await button(page, 'Remove sea.png').waitFor();
  await field(page).focus();
  await page.keyboard.type(' @se');
  await page.getByRole('button', { name: /^sea.png, / }).waitFor();
  const tagged = await after('ArrowDown', 'Enter');
  expect(tagged).toMatch(/^the next @sea/);
  // The tag is at least four characters long, yet two presses leave "the next ", so it is deleted
  // as a whole and not letter by letter.
  expect(await after('Backspace', 'Backspace')).toBe('the next ');
  expect(await after(UNDO, UNDO, UNDO)).toBe(tagged);
});

it('gives back what could not be sent, above what was written since', async () => {
  const { page, account } = await openSignedIn();
  await field(page).waitFor();
  await service('fail', { account, call: 'messages.sendUserMessage', words: 'Not today.', typed: true });
  // Everything that the app sends to the backend waits for this promise. It starts out resolved,
  // so messages pass until another one takes its place.
  let road = Promise.resolve();
  await page.routeWebSocket(/sync/, (app) => {
    const backend = app.connectToServer();
    app.onMessage((message) => void road.then(() => backend.send(message)));
  });
  // The route applies to sockets opened after it was set, so the page has to connect again.
  await page.reload();

  await field(page).fill('first');
  let clearRoad = () => {};
  // From here on messages are held back. The field must empty before the backend has heard of the
  // message, which leaves time to write "second" before the failure arrives.
  road = new Promise((resolve) => (clearRoad = resolve));
  await page.getByRole('button', { name: 'Send' }).click();
  await expect.poll(() => field(page).inputValue()).toBe('');
  await field(page).fill('second');
  clearRoad();
  await page.getByText('Not today.').waitFor();
  // The returned text goes in front, on a line of its own, and what was written meanwhile is kept.
  await expect.poll(() => field(page).inputValue()).toBe('first\nsecond');
});

it('takes what is typed or pasted at a desk while nothing else does, and leaves the suggestions until then', async () => {
  const { page } = await openSignedIn({
    hasTouch: false,
    viewport: { width: 1280, height: 800 },
    permissions: ['clipboard-read', 'clipboard-write'],
  });
  await say(page, 'Hello');
  await button(page, 'Retry').waitFor();
  await button(page, 'New thread').first().click();
  // Both threads have a message field, so the old thread must be gone before the focus is looked
  // at.
  await button(page, 'Retry').waitFor({ state: 'detached' });
  expect(await hasFocus(field(page))).toBe(false);
  // The field doesn't have the focus, as just checked, so the page has to hand the keys on without
  // losing the first letter.
  await page.keyboard.type('A new one');
  expect(await field(page).inputValue()).toBe('A new one');

  // Nothing is lost while the list of a narrow window slides away.
  await page.setViewportSize({ width: 500, height: 800 });
  await field(page).fill('');
  await button(page, 'Open sidebar').click();
  await button(page, 'New thread').last().click();
  await page.keyboard.type('A new one');
  expect(await field(page).inputValue()).toBe('A new one');

  await page.setViewportSize({ width: 1280, height: 800 });
  await field(page).blur();
  await page.evaluate(() => navigator.clipboard.writeText(' from elsewhere'));
  await page.keyboard.press('ControlOrMeta+v');
  await expect.poll(() => field(page).inputValue()).toBe('A new one from elsewhere');
  await field(page).blur();
  // Draws a picture of 30 by 20 and puts it on the clipboard under its own type. There is no text
  // beside it, so the paste has to become an attachment.
  await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(30, 20);
    canvas.getContext('2d')!.fillRect(0, 0, 30, 20);
    const picture = await canvas.convertToBlob();
    await navigator.clipboard.write([new ClipboardItem({ [picture.type]: picture })]);
  });
  await page.keyboard.press('ControlOrMeta+V');
  await button(page, 'Remove image.png').waitFor();

  await button(page, 'Settings').click();
  await page.getByRole('dialog', { name: 'Settings' }).waitFor();
  // While the dialog is open these letters must not reach the field behind it. The last line finds
  // its text unchanged.
  await page.keyboard.type('lost');
  await page.keyboard.press('Escape');
  await page.getByRole('dialog', { name: 'Settings' }).waitFor({ state: 'detached' });
  expect(await field(page).inputValue()).toBe('A new one from elsewhere');
});
