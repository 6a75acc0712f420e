import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { button, openFromList, openSignedIn, say, service } from './app';

const field = (page: Page) => page.getByRole('textbox', { name: 'Message' });
const sent = (page: Page, words: string) => page.getByLabel(words, { exact: true });

/** Lets a test hold back what is sent, as a slow connection does. */
async function holdSends(page: Page) {
  let held: (() => void)[] | null = null;
  await page.routeWebSocket(/\/sync$/, (app) => {
    const backend = app.connectToServer();
    app.onMessage((message) => {
      const pass = () => backend.send(message);
      if (held && String(message).includes('sendUserMessage')) held.push(pass);
      else pass();
    });
  });
  await page.reload();
  return {
    hold: () => void (held = []),
    release() {
      held?.forEach((pass) => pass());
      held = null;
    },
  };
}

it('keeps a message on its way in its own thread, and hinders no other', async () => {
  const { page, account } = await openSignedIn();
  await service('run', { account, call: 'threads.seed', args: { title: 'Other', turns: 2 } });
  const sends = await holdSends(page);
  await say(page, 'echo Lisbon');
  await button(page, 'Retry').waitFor();

  sends.hold();
  await say(page, 'echo second');
  await sent(page, 'echo second').waitFor();
  await openFromList(page, 'Other');
  await say(page, 'echo elsewhere');
  await sent(page, 'echo elsewhere').waitFor();
  await openFromList(page, 'Lisbon');
  await sent(page, 'echo second').waitFor();
  sends.release();
  await button(page, 'Retry').nth(1).waitFor();
  expect(await sent(page, 'echo second').count()).toBe(1);

  // What is refused comes back where it was written, not where the person is by then.
  await service('fail', { account, call: 'messages.sendUserMessage', words: 'No room.', typed: true });
  sends.hold();
  await say(page, 'echo refused');
  await openFromList(page, 'Other');
  await sent(page, 'echo elsewhere').waitFor();
  sends.release();
  await button(page, 'OK').click();
  expect(await field(page).inputValue()).toBe('');
  await openFromList(page, 'Lisbon');
  await expect.poll(() => field(page).inputValue()).toBe('echo refused');
});

it('gives back a message that was on its way when the app closed, in its thread', async () => {
  const { page } = await openSignedIn();
  const sends = await holdSends(page);
  await say(page, 'echo Lisbon');
  await button(page, 'Retry').waitFor();
  sends.hold();
  await say(page, 'echo never arrived');
  await sent(page, 'echo never arrived').waitFor();

  await page.reload();
  sends.hold();
  await openFromList(page, 'Lisbon');
  await expect.poll(() => field(page).inputValue()).toBe('echo never arrived');
  expect(await sent(page, 'echo never arrived').count()).toBe(0);
});
