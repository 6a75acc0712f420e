import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';

import { button, openSignedIn, say, service } from './app';

/** The sheet of the scripted pull request, opened from its card. */
async function openPull(states: object = {}) {
  const { page, account } = await openSignedIn();
  const run = (call: string, args: object = {}) => service('run', { account, call: `pullRequests.${call}`, args });
  if (Object.keys(states).length > 0) await run('stand', states);
  await say(page, 'show pull');
  await page.getByRole('button', { name: /^Pull request|#42/ }).last().click();
  await page.getByRole('button', { name: /^Comments/ }).waitFor();
  return { page, run };
}

const openTab = (page: Page, name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) }).click();

test('the arrow of its card is seen, over the glass', async () => {
  const { page } = await openSignedIn();
  await say(page, 'show pull');
  await button(page, 'Retry').waitFor();
  const arrow = page.getByRole('button', { name: /^View pull request #42/ }).locator('svg').last();
  const withArrow = await arrow.screenshot();
  await arrow.evaluate((glyph) => (glyph.style.opacity = '0'));
  expect((await arrow.screenshot()).equals(withArrow)).toBe(false);
});

test('a comment survives a computer that does not answer, and is posted once; a thread is read and resolved', async () => {
  const { page, run } = await openPull();
  await openTab(page, 'Comments');
  const field = page.getByRole('textbox', { name: 'Comment on #42' });

  // What a bot wrote: no mark and no tag is left of it.
  await page.getByText('Slowest tests (2)').waitFor({ state: 'attached' });
  expect(await page.getByText(/\*\*|<\/?(?:sub|br|li|b)>|\| North/).count()).toBe(0);

  await field.pressSequentially('Thanks @ol');
  await page.getByRole('button', { name: 'ola', exact: true }).click();
  await expect.poll(() => field.inputValue()).toBe('Thanks @ola ');
  await page.keyboard.type('for looking');
  await run('stand', { trouble: 'signedOut' });
  await button(page, 'Send').last().click();
  await page.getByText('Couldn’t post comment').waitFor();
  await button(page, 'OK').click();
  expect(await field.inputValue()).toBe('Thanks @ola for looking');

  await button(page, 'Close').last().click();
  await page.getByText('Discard this draft?').waitFor();
  await button(page, 'Keep editing').click();
  await run('stand', { trouble: null });
  await button(page, 'Send').last().click();
  await expect.poll(() => field.inputValue()).toBe('');
  expect(await page.getByText('for looking').count()).toBe(1);

  await button(page, 'Actions for ines-m’s message').last().click();
  await button(page, 'rocket').click();
  await page.getByRole('button', { name: 'rocket, 1, ines-m' }).waitFor();

  await page.getByRole('button', { name: /^10 replies/ }).click();
  const more = button(page, 'Load more replies');
  await more.click();
  await page.getByText('8. ').or(page.getByText('Right. The list').nth(1)).first().waitFor({ state: 'attached' });
  await button(page, 'Resolve thread').click();
  await button(page, 'Reopen thread').waitFor();
});

test('a long conversation is first seen at its end', async () => {
  const { page } = await openPull({ comments: 250 });
  const places = page.evaluate(async () => {
    const seen = new Set<number>();
    for (;;) {
      await new Promise(requestAnimationFrame);
      const list = [...document.querySelectorAll('dialog *')].find((view) => view.scrollHeight > 2 * view.clientHeight && view.clientHeight > 300);
      if (!list?.checkVisibility({ opacityProperty: true })) continue;
      seen.add(Math.round(list.scrollTop));
      if (list.textContent.includes('250.')) return seen.size;
    }
  });
  await openTab(page, 'Comments');
  expect(await places).toBeLessThan(4);
});

test('a conversation stays at its end when the phone is turned', async () => {
  const { page } = await openPull({ comments: 60 });
  await openTab(page, 'Comments');
  const last = page.getByText(/^60\./).last();
  const isSeen = () => last.evaluate((words) => words.getBoundingClientRect().bottom <= innerHeight);
  for (const size of [{ width: 844, height: 390 }, { width: 390, height: 844 }]) {
    await page.setViewportSize(size);
    // The rows near the end are drawn anew, and taller or lower than before.
    await page.waitForTimeout(700);
    await expect.poll(isSeen).toBe(true);
  }
});

test('changes are read page by page, and what is folded stays so', async () => {
  const { page } = await openPull({ huge: true });
  await openTab(page, 'Files');
  await page.getByRole('button', { name: /all-sailings\.ts, Added/ }).waitFor();
  await button(page, 'Expand all').click();
  await page.getByText('These changes are too large to show.').waitFor();

  await button(page, 'Next').click();
  await page.getByText('Page 2').waitFor();
  const board = page.getByRole('button', { name: /board\.tsx, Added, 14 added, 0 removed/ });
  await board.waitFor();
  await page.getByText('/** What hangs over the pier. */').waitFor();
  await board.click();
  await page.getByText('/** What hangs over the pier. */').waitFor({ state: 'detached' });
  await button(page, 'Diff view').click();
  await button(page, 'Split').click();
  await button(page, 'Previous').click();
  await page.getByText('Page 1').waitFor();
  await button(page, 'Next').click();
  await board.waitFor();
  expect(await board.getAttribute('aria-expanded')).toBe('false');
});

test('it is merged only as the commit that was on the screen', async () => {
  const { page, run } = await openPull();
  const merge = button(page, 'Squash and merge');
  // The way back closes the options, not the pull request.
  await button(page, 'Merge options').click();
  await button(page, 'Close pull request').waitFor();
  await page.keyboard.press('Escape');
  await button(page, 'Close pull request').waitFor({ state: 'detached' });
  await merge.first().click();
  await page.getByText('Squash and merge?').waitFor();
  await run('push');
  await merge.last().click();
  await page.getByText('Couldn’t update this pull request').waitFor();
  await button(page, 'OK').click();

  const { headSha, state } = (await run('told')) as { headSha: string; state: string };
  expect(state).toBe('open');
  await page.getByText(headSha.slice(0, 7)).waitFor();
  await merge.first().click();
  await merge.last().click();
  await page.getByRole('dialog').getByText('Merged', { exact: true }).waitFor();
  await button(page, 'Close').last().click();
  await page.getByRole('button', { name: /^View pull request #42.* Merged,/ }).waitFor();
});

test('keys reach the checks where the dock doesn’t cover them', async () => {
  const { page } = await openPull();
  await page.setViewportSize({ width: 640, height: 400 });
  await page.getByRole('button', { name: /^Files/ }).focus();
  await page.keyboard.press('Tab');
  const isSeen = () =>
    page.evaluate(() => {
      const { activeElement: button } = document;
      const { x, bottom, width } = button!.getBoundingClientRect();
      return /^Checks/.test(button!.getAttribute('aria-label') ?? '') && button!.contains(document.elementFromPoint(x + width / 2, bottom - 4));
    });
  await expect.poll(isSeen).toBe(true);
});
