import { expect, test } from 'vitest';

import { button, openSignedIn, say, service } from './app';

test('a reply that is tried again begins with nothing set or answered', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 50 });
  await say(page, 'show blocks');
  await button(page, 'Retry').waitFor();
  await page.getByRole('radio', { name: 'Tejo' }).click();
  await page.getByText('It comes from Spain').waitFor();
  await button(page, 'Retry').click();
  await page.getByText('It comes from Spain').waitFor({ state: 'hidden' });
  await button(page, 'Retry').waitFor();
  expect(await page.getByRole('radio', { name: 'Tejo' }).getAttribute('aria-checked')).toBe('false');

  await button(page, 'New thread').click();
  await say(page, 'show question');
  const two = page.getByRole('radio', { name: 'Two' });
  await two.click();
  await button(page, 'Retry').click();
  await expect.poll(() => two.getAttribute('aria-checked')).toBe('false');
});
