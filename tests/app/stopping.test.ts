import { expect, test } from 'vitest';

import { button, openSignedIn, say } from './app';

test('a second press of "Stop" begins no call', async () => {
  const { page } = await openSignedIn();
  await say(page, `echo ${'Once upon a time. '.repeat(60)}`);
  const { x, y, width, height } = (await button(page, 'Stop').boundingBox())!;
  // Past the time in which the second tap of a double tap counts for nothing.
  await page.waitForTimeout(600);
  for (const pause of [500, 500]) {
    await page.mouse.click(x + width / 2, y + height / 2);
    await page.waitForTimeout(pause);
  }
  await page.getByText('Stopped', { exact: true }).waitFor();
  // A call would cover it.
  expect(await button(page, 'Voice mode').count()).toBe(1);
});
