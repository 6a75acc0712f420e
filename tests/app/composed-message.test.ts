/*
 * Two tests put messages together from more than typed words. The first adds a photo, a PDF, a
 * long paste, a mention and a model, reads in the reply what arrived, and compares the sizes
 * inside the bubble before and after a reload. The second enters words without key events, names a
 * photo behind them, and checks that the name sits level with the line once sent.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { attach, button, openSignedIn, threadRow } from './app';

/**
 * A PDF without pages: a catalog that points to an empty page tree.
 */
const PDF = Buffer.from('%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj\n2 0 obj<</Type/Pages/Kids[]/Count 0>>endobj\ntrailer<</Root 1 0 R>>');
/**
 * Twelve times 44 characters make 528, long enough for the app to offer the paste as a file.
 */
const PAGES_OF_TEXT = 'All of this was copied from somewhere else. '.repeat(12);

/**
 * Matches the start of the label, as more may follow the name of the row. The name goes into the
 * pattern as it is, so it must not hold characters with a meaning there.
 */
const menuRow = (page: Page, name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) }).last();

/** What the bubble of the message shows, and how large. */
const bubble = (page: Page) =>
  page.evaluate(() => {
    // A part that isn't there gives [0, 0] instead of an error. The check of the sides then fails
    // plainly, and the poll after the reload can go on trying.
    const sizeOf = (element: Element | null | undefined) => {
      const { width, height } = element?.getBoundingClientRect() ?? { width: 0, height: 0 };
      return [Math.round(width), Math.round(height)];
    };
    const named = (part: string) => [...document.querySelectorAll('[aria-label]')].find((element) => element.getAttribute('aria-label')?.startsWith(part));
    return [sizeOf(named('hills.png')), sizeOf(named('plan.pdf, PDF')), sizeOf(named('pasted-text.md, '))];
  });

it('sends a photo, a PDF, a long paste as a file, a mention and a chosen model in one message', async () => {
  const { page } = await openSignedIn({ permissions: ['clipboard-read', 'clipboard-write'] });
  const field = page.getByRole('textbox', { name: 'Message' });
  await field.waitFor();
  // A piece of the page itself serves as a real PNG of known shape, 300 by 200, so no picture has
  // to be kept beside the tests.
  const photo = await page.screenshot({ clip: { x: 0, y: 200, width: 300, height: 200 } });
  await attach(page, 'Photos', { name: 'hills.png', mimeType: 'image/png', buffer: photo });
  await attach(page, 'Files', { name: 'plan.pdf', mimeType: 'application/pdf', buffer: PDF });

  await button(page, 'Add photos, files and more').click();
  await menuRow(page, 'Model').click();
  await button(page, 'Wade 3').last().click();
  // One step back, and out.
  await button(page, 'Back').click();
  await page.keyboard.press('Escape');

  await field.click();
  await page.evaluate((words) => navigator.clipboard.writeText(words), PAGES_OF_TEXT);
  await page.keyboard.press('Control+V');
  await button(page, 'Attach as file').click();
  // The field must have given up the pasted text before typing goes on, or the question would end
  // up behind it.
  await expect.poll(() => field.inputValue()).toBe('');
  await page.keyboard.type('Ask @wor');
  await page.getByRole('button', { name: /^Workshop, / }).click();
  await page.keyboard.type('about these');
  expect(await field.inputValue()).toBe('Ask @Workshop about these');
  await button(page, 'Send').click();

  await page.getByText('This came with your message to heron/wade-3').waitFor();
  for (const came of ['hills.png (image/png', 'plan.pdf (application/pdf', 'pasted-text.md (text/markdown', 'a mention of Workshop']) {
    await page.getByText(came).waitFor();
  }

  const before = await bubble(page);
  // Three parts with two sides each make six numbers. A missing part would add zeros and fail.
  expect(before.flat().every((side) => side > 40)).toBe(true);
  await page.reload();
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'Ask @Workshop about these').click();
  await page.getByText('a mention of Workshop').waitFor();
  await expect.poll(() => bubble(page)).toEqual(before);
});

it('names a photo behind words that no key has typed, such as dictated ones', async () => {
  const { page } = await openSignedIn();
  const field = page.getByRole('textbox', { name: 'Message' });
  await field.waitFor();
  await attach(page, 'Photos', { name: 'hills.png', mimeType: 'image/png', buffer: await page.screenshot() });
  await field.tap();
  // Inserts the words with an input event but no key events, so the app can't learn from keys
  // where the caret stands.
  await page.keyboard.insertText('Look at ');
  await button(page, 'hills.png').tap();
  await expect.poll(() => field.inputValue()).toBe('Look at @hills.png ');

  await button(page, 'Send').click();
  // Gives the distance between the middle of the name and the middle of the words before it. A
  // text node has no box of its own, hence the range. A name from 100 to 120 and words from 102 to
  // 119 have their middles at 110 and 110.5, so 0.5 apart. While there is no name yet, null fails
  // the comparison and the poll goes on.
  const fromLine = () =>
    page.evaluate(() => {
      const name = document.querySelector('[data-inline]');
      if (!name?.previousSibling) return null;
      const words = document.createRange();
      words.selectNode(name.previousSibling);
      const [middle = 0, line = 0] = [name, words].map((each) => each.getBoundingClientRect()).map(({ top, bottom }) => (top + bottom) / 2);
      return Math.abs(middle - line);
    });
  await expect.poll(fromLine).toBeLessThan(2);
});
