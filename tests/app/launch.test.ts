/*
 * Takes one screenshot of the page with its scripts blocked and one of the app's first drawing
 * with the splash removed, and asks for the same bytes.
 */
import { expect, it } from 'vitest';

import { openApp } from './app';

it.each(['light', 'dark'] as const)('the launch curtain takes over from the page’s splash without a change (%s)', async (colorScheme) => {
  const page = await openApp('/', { colorScheme, deviceScaleFactor: 2 });

  await page.route('**/*.js', (script) => script.abort());
  await page.reload();
  const splash = await page.screenshot();

  // While the sign-in service is silent the curtain stays closed, under the splash.
  await page.unroute('**/*.js');
  // A handler that neither answers nor aborts leaves the request hanging, so the app goes on
  // waiting.
  await page.route('**/auth/**', () => {});
  await page.reload();
  await page.locator('#root svg path').first().waitFor({ state: 'attached' });
  await page.locator('#splash').evaluate((splash) => splash.remove());
  expect((await page.screenshot()).equals(splash)).toBe(true);
});
