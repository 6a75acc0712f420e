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

test('an older reply that is tried again grows under its question, and can be stopped and steered there', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 50 });
  const retry = button(page, 'Retry');
  for (const [place, words] of ['show markdown', 'echo two', 'echo three'].entries()) {
    await say(page, words);
    await expect.poll(() => retry.count()).toBe(place + 1);
  }
  await service('pace', { account, pace: 1 });
  // Nobody presses while they still scroll.
  await retry.first().scrollIntoViewIfNeeded();
  await page.waitForTimeout(1000);
  await retry.first().click();
  const top = async () => (await page.getByRole('group', { name: 'show markdown' }).boundingBox())!.y;
  await page.waitForTimeout(3000);
  await service('pace', { account, pace: 0 });
  await button(page, 'Stop').waitFor();
  expect(await top()).toBeGreaterThan(40);
  expect(await top()).toBeLessThan(120);
  await page.getByRole('textbox', { name: 'Message' }).fill('shorter');
  await button(page, 'Steer').waitFor();
  await page.getByRole('textbox', { name: 'Message' }).fill('');
  await button(page, 'Stop').click();
  await page.getByText('Stopped', { exact: true }).waitFor();
});
