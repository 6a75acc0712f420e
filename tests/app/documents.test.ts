import type { BrowserContextOptions, Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { breakableLine, button, openApp, openSignedIn, PASSWORD, say, service, signIn, threadRow } from './app';

const TITLE = 'Running an open workshop';

const editor = (page: Page) => page.frameLocator('iframe').locator('.doc-editor');
const kept = async (account: string) =>
  ((await service('run', { account, call: 'documents.texts' })) as Record<string, string>)[TITLE]!;

async function openDocument(options?: BrowserContextOptions) {
  const { page, account } = await openSignedIn(options);
  await service('pace', { account, pace: 10 });
  await say(page, 'show document');
  await page.getByText('The sign goes on the door.').waitFor();
  return openCard(page, account);
}

async function openCard(page: Page, account: string) {
  await button(page, `Open ${TITLE}`).click();
  await editor(page).getByText('People bring').waitFor();
  return { page, account };
}

const tool = (page: Page, name: string) => page.frameLocator('iframe').getByRole('button', { name, exact: true });
const hasCursor = (page: Page) => editor(page).evaluate((text) => document.hasFocus() && document.activeElement === text);

async function typeAfter(page: Page, words: string, letters: string) {
  await editor(page).getByText(words).evaluate((element, found) => {
    const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const at = texts.currentNode.textContent!.indexOf(found);
      if (at >= 0) getSelection()!.collapse(texts.currentNode, at + found.length);
    }
    element.closest<HTMLElement>('.doc-editor')!.focus();
  }, words);
  await page.keyboard.type(letters);
}

it('changes exactly the paragraph in which one types', async () => {
  const { page, account } = await openDocument();
  const before = await kept(account);
  await typeAfter(page, 'People bring', 'x');
  const after = before.replace('People bring', 'People bringx');
  await expect.poll(() => kept(account)).toBe(after);
});

it('keeps letters in their order that a busy page hears together with Enter', async () => {
  const { page, account } = await openDocument();
  await typeAfter(page, 'whoever holds the key.', '!');
  const words = ['next', 'word', 'lamp', 'fish', 'dune', 'moth'];
  for (const word of words) await Promise.all(['Enter', ...word].map((key) => page.keyboard.press(key)));
  await expect.poll(() => kept(account)).toContain(`key.!\n\n${words.join('\n\n')}\n`);
});

it('the keys lead to the end of a text that reaches below the window, and a plain wheel to the last tool', async () => {
  const { page, account } = await openDocument({ hasTouch: false });
  await typeAfter(page, 'People bring', '');
  await page.keyboard.press('Control+End');
  await page.keyboard.type(' The end.');
  await expect.poll(() => kept(account)).toMatch(/ The end\.\n?$/);

  await tool(page, 'Bold').hover();
  await page.mouse.wheel(0, 1000);
  await expect.poll(async () => (await tool(page, 'Table').boundingBox())!.x).toBeLessThan(390 - 36);
});

it('loses no word when saves are refused and an earlier version is looked at', async () => {
  const { page, account } = await openDocument();
  const refuse = () => service('fail', { account, call: 'documents.updateDocumentContent', words: 'Not now.', typed: true });
  const notice = page.getByText("Couldn't save your changes.");
  await refuse();
  await typeAfter(page, 'People bring', ' early');
  await notice.waitFor();

  // Looking at a version or restoring it saves once more. Restoring is refused while words are unsaved.
  await refuse();
  await button(page, 'Versions').click();
  await page.getByText('Version 1', { exact: true }).click();
  await button(page, 'Restore').click();
  await page.getByText("Your latest changes haven't been saved yet.").waitFor();
  await button(page, 'OK').click();
  await button(page, 'Back to latest').click();

  await editor(page).getByText('People bring early').waitFor();
  await typeAfter(page, 'People bring early', ' and late');
  await expect.poll(() => kept(account)).toContain('People bring early and late a thing that is *broken*');
  await notice.waitFor({ state: 'detached' });
});

it('stays open while the assistant edits it, and lets one write on', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 5 });
  await say(page, 'show document');
  await button(page, `Open ${TITLE}`).waitFor();
  await service('pace', { account, pace: 0 });
  await openCard(page, account);
  await typeAfter(page, 'People bring', ' quite');
  await expect.poll(() => kept(account)).toContain('People bring quite');

  await service('pace', { account, pace: 5 });
  // Without a pause, so that the edit comes upon words that aren't saved yet.
  const words = ' early and late'.repeat(5);
  await page.keyboard.type(words, { delay: 40 });
  await editor(page).getByText('twelve tables').waitFor();
  await editor(page).getByText(`People bring quite${words} a thing`).waitFor();
  await expect.poll(() => kept(account)).toContain(`People bring quite${words} a thing`);
  expect(await kept(account)).toContain('twelve tables');
});

it('leaves a page open while the assistant edits it', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 5 });
  await say(page, 'show page');
  const card = button(page, 'Open Café by the canal');
  await card.waitFor();
  await service('pace', { account, pace: 0 });
  // The page lies in a frame of its own within the app's. Its preview can't be scrolled and shows no bar.
  await page.frameLocator('iframe').locator('iframe[scrolling=no]').waitFor();
  await card.click();
  const shown = page.getByRole('dialog').frameLocator('iframe').frameLocator('iframe:not([scrolling])');
  await shown.getByText('leek').waitFor();
  await service('pace', { account, pace: 5 });
  await shown.getByText('pumpkin').waitFor();

  // Nobody but the page in the inner frame hears of a file that is dropped on it, and of its keys.
  const isRefused = await shown.locator('body').evaluate((body) => {
    const dataTransfer = new DataTransfer();
    dataTransfer.items.add(new File(['Harvest'], 'plan.txt'));
    return !body.dispatchEvent(new DragEvent('drop', { bubbles: true, cancelable: true, dataTransfer }));
  });
  expect(isRefused).toBe(true);
  await shown.getByText('pumpkin').click();
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
});

it.each([
  ['while there was no connection', undefined],
  ['since a save lost its connection', 'documents.updateDocumentContent'],
])('writes over nothing that was written elsewhere %s, and says so', async (_, lostCall) => {
  const { page, account } = await openDocument();
  await typeAfter(page, 'People bring', ' glad');
  await expect.poll(() => kept(account)).toContain('People bring glad');
  const other = await openApp();
  await signIn(other, { email: account, password: PASSWORD });
  const line = await breakableLine(page);
  await page.reload();
  for (const each of [page, other]) {
    await button(each, 'Open sidebar').click();
    await threadRow(each, 'A guide for the workshop').click();
    await openCard(each, account);
  }
  await line.cut(account, lostCall);
  // Only in the same word there is no room for both.
  await typeAfter(page, 'People bring glad', 'ly');
  if (lostCall) await line.isCut();
  await typeAfter(other, 'People bring glad', 'dest');
  await expect.poll(() => kept(account)).toContain('People bring gladdest');

  await line.mend();
  await expect.poll(() => kept(account)).toContain('People bring gladly');
  // Nothing takes the keys of whoever writes on.
  await page.keyboard.type(' and on');
  await expect.poll(() => kept(account)).toContain('People bring gladly and on');
  await button(page, 'Done').click();
  await page.getByRole('alertdialog', { name: 'Changed elsewhere, too' }).getByText('kept as version 3').waitFor();
  await button(page, 'OK').click();
  await button(page, 'Versions').click();
  await page.getByText('Version 3', { exact: true }).click();
  await page.getByText('People bring gladdest').waitFor();
});

it('begins Arabic on the right, in a list as well', async () => {
  const { page } = await openDocument();
  for (const words of ['People bring', 'Ask the hall']) {
    await typeAfter(page, words, '');
    await page.keyboard.press('Home');
    await page.keyboard.type('مرحبا (Korvu) ');
    const room = await editor(page).getByText(words).evaluate((paragraph) => {
      const letter = document.createRange();
      letter.setStart(paragraph.firstChild!, 0);
      letter.setEnd(paragraph.firstChild!, 1);
      return paragraph.getBoundingClientRect().right - letter.getBoundingClientRect().right;
    });
    expect(room).toBeLessThan(2);
  }
});

it('takes what lies on the clipboard for what it is', async () => {
  const { page, account } = await openDocument({ permissions: ['clipboard-read', 'clipboard-write'] });
  const copyElsewhere = (words: string) => page.evaluate((text) => navigator.clipboard.writeText(text), words);
  await copyElsewhere('## Before\n\nBring **nails**.');
  await typeAfter(page, 'holds the key.', '\n');
  await page.keyboard.press('Control+V');
  await expect.poll(() => kept(account)).toContain('holds the key.\n\n## Before\n\nBring **nails**.\n\n## Before the day');

  await copyElsewhere('one\ntwo');
  await typeAfter(page, 'Clothes and bags', ' ');
  await page.keyboard.press('Control+V');
  await expect.poll(() => kept(account)).toContain('| Green | Clothes and bags one<br>two | Ines, Tom |');

  // All that the document knows of a task goes along.
  await typeAfter(page, 'Ask the hall for twelve tables', '');
  for (const key of ['Home', 'Shift+ArrowDown', 'Shift+ArrowDown', 'Control+C']) await page.keyboard.press(key);
  await typeAfter(page, 'nails', '\n');
  await page.keyboard.press('Control+V');
  await expect.poll(() => kept(account)).toMatch(/nails\*\*\n\n- \[x\] Ask the hall for twelve tables and `2` long leads\n/);

  await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(9, 9);
    canvas.getContext('2d');
    await navigator.clipboard.write([new ClipboardItem({ 'image/png': await canvas.convertToBlob() })]);
  });
  await page.keyboard.press('Control+V');
  await page.getByText('A document holds text, and pictures that are on the web.').waitFor();
});

it('outlives words that are dragged over a table', async () => {
  const { page, account } = await openDocument({ hasTouch: false, viewport: { width: 1280, height: 800 } });
  await typeAfter(page, 'Somebody always', '');
  await page.keyboard.press('Shift+End');
  const words = (await editor(page).getByText('Somebody always').boundingBox())!;
  const cell = (await editor(page).getByText('Clothes and bags').boundingBox())!;
  await page.mouse.move(words.x + 300, words.y + 10);
  await page.mouse.down();
  await page.mouse.move(cell.x + cell.width / 2, cell.y + cell.height / 2, { steps: 14 });
  await page.mouse.up();
  await typeAfter(page, 'Bicycles', ', bells');
  await expect.poll(() => kept(account)).toContain('Bicycles, bells');
});

it('keeps the cursor in the text when Tab is pressed and when a dialog closes, and lets keys lead to the tools', async () => {
  const { page, account } = await openDocument();
  await typeAfter(page, 'People bring', '');
  await page.keyboard.press('Tab');
  await page.keyboard.type(' back');
  await tool(page, 'Link').click();
  await button(page, 'Cancel').last().click();
  await expect.poll(() => hasCursor(page)).toBe(true);
  await page.keyboard.type(' home');
  await expect.poll(() => kept(account)).toContain('People bring back home a thing');

  await typeAfter(page, 'Clothes', '');
  await tool(page, 'Quote').click();
  await button(page, 'OK').click();
  await expect.poll(() => hasCursor(page)).toBe(true);
  await page.keyboard.type(', shoes');
  await expect.poll(() => kept(account)).toContain('Clothes, shoes and bags');

  await page.keyboard.press('Alt+F10');
  expect(await tool(page, 'Undo').evaluate((undo) => document.activeElement === undo)).toBe(true);
  await page.keyboard.press('Escape');
  await expect.poll(() => hasCursor(page)).toBe(true);
});

it('ticks a task by touch without the keyboard, and deletes rows tap by tap', async () => {
  const { page, account } = await openDocument();
  const task = (await editor(page).getByText('Print the cards').boundingBox())!;
  await page.touchscreen.tap(task.x - 14, task.y + 13);
  await expect.poll(() => kept(account)).toContain('- [x] Print the cards');
  expect(await hasCursor(page)).toBe(false);

  await editor(page).getByText('Bicycles').tap();
  const { x, y } = (await tool(page, 'Delete row').boundingBox())!;
  await page.touchscreen.tap(x + 18, y + 18);
  await page.touchscreen.tap(x + 18, y + 18);
  await expect.poll(() => kept(account)).toContain('| Ines, Tom |\n\n## A lamp that stays dark');
});
