import { expect, it } from 'vitest';

import { button, openSignedIn, say, service, threadRow } from './app';

it('draws each diagram of a reply with two pages at most, and moves nothing when the thread is opened again', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await page.addInitScript(() => {
    const seen = { heights: new Set<string>(), pages: 0 };
    Object.assign(globalThis, { seen });
    const look = () => {
      const cards = [...document.querySelectorAll('[aria-label="Diagram"]')];
      const pages = cards.flatMap((card) => [...card.querySelectorAll('div')]).filter((element) => element.shadowRoot);
      seen.pages = Math.max(seen.pages, pages.length);
      const end = [...document.querySelectorAll('div')].find((element) => element.textContent?.startsWith('And here the reply stops'));
      const first = cards[0]?.getBoundingClientRect();
      if (end && first) seen.heights.add(String(Math.round(end.getBoundingClientRect().top - first.top)));
      requestAnimationFrame(look);
    };
    look();
  });
  const shown = page.getByRole('img', { name: 'Diagram' });
  const drawn = page.getByRole('button', { name: 'Expand diagram' });

  await say(page, 'show diagrams');
  await page.getByText('Couldn’t draw this diagram').waitFor();
  await expect.poll(() => drawn.count()).toBe(4);

  await page.reload();
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'How a parcel travels').click();
  await page.getByText('Couldn’t draw this diagram').waitFor();
  await expect.poll(() => drawn.count()).toBe(4);
  const seen = await page.evaluate(() => {
    const { heights, pages } = (globalThis as unknown as { seen: { heights: Set<string>; pages: number } }).seen;
    return { heights: heights.size, pages };
  });
  expect(seen).toEqual({ heights: 1, pages: 2 });

  await button(page, 'Expand diagram').first().click();
  await button(page, 'Share diagram').waitFor();
  await page.keyboard.press('Escape');
  await expect.poll(() => button(page, 'Share diagram').count()).toBe(0);
  await shown.first().waitFor();
});
