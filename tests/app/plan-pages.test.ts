/*
 * Buys extra usage, cancels and resumes a plan, and compares the usage pages with the ledger that
 * the service itself reads from. The account is first put into the needed state through the
 * service, and what was charged is asked of it as well, so the tests don't rely on the page's word
 * alone. In the first test two tabs share one sign-in, and the second has to follow what is done
 * in the first without being loaded again.
 */
import { expect, it } from 'vitest';

import { pastRequests } from '../../service/billing/ledger';
import { button, openSignedIn, service } from './app';

const run = (account: string, call: string, args: object = {}) => service('run', { account, call, args });

it('adds usage, cancels and resumes from the settings, and every open page knows', async () => {
  const { page, account } = await openSignedIn();
  await run(account, 'billing.stand', { standing: 'active', plan: 'quask' });
  const other = await page.context().newPage();
  await other.goto('/settings?section=extra-usage');
  await other.getByText('Nothing added yet.').waitFor();

  await other.getByRole('radio', { name: 'Custom' }).click();
  const field = other.getByRole('textbox', { name: 'Custom amount in dollars' });
  await field.fill('5.50');
  await other.getByText('Enter a whole-dollar amount between $5 and $500.').waitFor();
  expect(await button(other, 'Add to balance').isEnabled()).toBe(false);
  // The letter is dropped and the amount read as 12, as the button's label then shows.
  await field.fill('12a');
  // The connection breaks after the card was charged: that is no reason to charge it again.
  await service('cut', { account, call: 'autumn.attach', when: 'after' });
  await button(other, 'Add $12.00 to balance').click();
  await button(other, 'Charge $12.00').click();
  await other.getByText('Added $12.00 to your balance.').waitFor();
  await button(other, 'OK').click();
  await other.getByText('$0.00 spent of $12.00 added.').waitFor();
  // The list holds every charge, so a second attempt after the lost reply would show up as another
  // entry.
  expect(await run(account, 'autumn.charged')).toEqual([{ productId: 'extra_usage', cents: 1200 }]);

  await other.goto('/settings?section=billing&page=billing/plans');
  await other.getByText('Current', { exact: true }).waitFor();
  await page.bringToFront();
  await page.goto('/settings?section=billing');
  await page.getByRole('button', { name: /^Cancel subscription/ }).click();
  await page.getByText('Your $12.00 of extra usage stays yours').waitFor();
  // The button that opened the question has the same words, so the last one is taken, which is the
  // one that confirms.
  await button(page, 'Cancel subscription').last().click();
  await page.getByText('Canceling').waitFor();
  // Nothing was pressed or loaded in this tab since it showed "Current", so the change must have
  // been sent to it.
  await button(other, 'Renew Quask').waitFor();
  await page.getByRole('button', { name: /^Resume subscription/ }).click();
  await button(page, 'Resume').click();
  await page.getByText('Subscription resumed.').waitFor();
  await page.getByText('Active', { exact: true }).waitFor();
  await other.getByText('Current', { exact: true }).waitFor();
});

it('tells the same of past requests as the ledger', async () => {
  const { page, account } = await openSignedIn();
  await run(account, 'billing.stand', { standing: 'active', past: true, extra: 20 });
  // The expected figures come from the ledger's own function, cut to the 200 requests that the
  // page lists.
  const ledger = pastRequests(0).slice(0, 200);
  const paid = ledger.filter(({ extra }) => extra > 0);
  // Amounts are in millionths of a dollar: a sum of 1,250,000 becomes "1.25".
  const spent = (paid.reduce((sum, { extra }) => sum + extra, 0) / 1_000_000).toFixed(2);
  await page.goto('/settings?section=extra-usage');
  await page.getByText(`$${spent} across ${paid.length} recent requests.`).waitFor();
  await page.setViewportSize({ width: 320, height: 640 });
  const figures = page.getByRole('radio').or(page.getByRole('button', { name: /\$\d/ })).getByText(/^(Custom|\$[\d.]+)$/);
  // Text wider than its box is cut off. Returning the words, not a count, lets a failure name the
  // figures that don't fit at 320 pixels.
  const cut = () => figures.evaluateAll((all) => all.filter((figure) => figure.scrollWidth > figure.clientWidth).map((figure) => figure.textContent));
  await expect.poll(cut).toEqual([]);
  // An empty list would pass the check above too, so this makes sure that there were figures to
  // measure.
  expect(await figures.count()).toBeGreaterThan(4);

  await button(page, 'Back').click();
  await page.getByRole('button', { name: /^Usage/ }).click();
  await page.getByText('by the reset.').or(page.getByText('at this pace.')).first().waitFor();
  await button(page, 'Show all 200').click();
  const requests = page.getByRole('button', { name: /\d:\d\d/ });
  await expect.poll(() => requests.count()).toBe(200);
  await requests.first().click();
  // The first row has to match the first entry of the ledger. Zeros stand in where that entry has
  // no tokens.
  const { prompt = 0, output = 0 } = ledger[0]?.tokens ?? {};
  await page.getByText('Tokens', { exact: true }).last().waitFor();
  // Numbers appear with separators, so 12345 is looked for as "12,345", and the total is the sum
  // of both.
  for (const count of [prompt, output, prompt + output]) await page.getByText(count.toLocaleString('en'), { exact: true }).waitFor();
});
