import { expect, it } from 'vitest';

import { button, openSignedIn, say, service } from './app';

it('shows no half-written mark while blocks arrive, and copies them as Markdown', async () => {
  const { page, account } = await openSignedIn({ permissions: ['clipboard-read', 'clipboard-write'] });
  await service('pace', { account, pace: 10 });
  await page.evaluate(() => {
    const seen: string[] = [];
    Object.assign(globalThis, { seen });
    new MutationObserver(() => {
      const mark = /.{0,9}(<\/?[a-z]|\*\*|`|\]\(|&[a-z]+;).{0,9}/.exec(document.body.innerText);
      if (mark) seen.push(mark[0]);
    }).observe(document.body, { subtree: true, childList: true, characterData: true });
  });
  await say(page, 'show blocks');
  await button(page, 'Copy').click();
  const copied = await page.evaluate(() => navigator.clipboard.readText());
  expect(copied).toContain('**Savings**\n\nWhat you put aside each month\n\n- Each month: €200');
  expect(copied).toContain('| Ticket | Price |\n| --- | --- |\n| Day | €7 |');
  expect(copied).not.toMatch(/<|```/);
  expect(await page.evaluate(() => (globalThis as { seen?: string[] }).seen)).toEqual([]);
});
