/*
 * Presses buttons while the connection is gone or breaks midway, and checks that the page says
 * what really happened. Two threads of control meet here: the browser is taken offline or its line
 * broken, and the service is told when to cut. The deleting tests then restore the connection and
 * look again, because a request that was held back would do its harm only at that point. A second
 * device stands in for somebody who writes on meanwhile.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { breakableLine, button, openApp, openSignedIn, PASSWORD, say, service, signIn, threadRow } from './app';

/** A thread of two questions, with its replies written. */
async function openThread() {
  const { page, account } = await openSignedIn();
  await say(page, 'echo one');
  // The exact match passes over the question "echo one" and waits for the reply.
  await page.getByText('one', { exact: true }).waitFor();
  await say(page, 'echo two');
  await page.getByText('two', { exact: true }).waitFor();
  // The replies are finished once both have their checkpoint, and the tests may then press one.
  await expect.poll(() => button(page, 'Checkpoint').count()).toBe(2);
  return { page, account };
}

async function checkpoint(page: Page, entry: string) {
  // The first checkpoint lies after "one", so branching or rolling back there leaves "two" out.
  await button(page, 'Checkpoint').first().click();
  await page.getByRole('dialog').getByRole('button', { name: entry, exact: true }).click();
}

const composer = (page: Page) => page.getByRole('textbox', { name: 'Message' });

it('branches nothing in a tunnel, and leaves whoever writes on where they are', async () => {
  const { page, account } = await openThread();
  // Offline comes before the cut, so that the page can't simply connect again.
  await page.context().setOffline(true);
  await service('cut', { account });
  await checkpoint(page, 'Branch off here');
  // Typed while the branch is still being tried. These words must neither get lost nor land in
  // another thread.
  await composer(page).pressSequentially('Meant for this thread');
  const alert = page.getByRole('alertdialog');
  await alert.getByText("We couldn't reach Korvu.").waitFor();
  await alert.getByRole('button', { name: 'OK' }).click();
  await page.context().setOffline(false);
  expect(await composer(page).inputValue()).toBe('Meant for this thread');

  await checkpoint(page, 'Branch off here');
  // The same press now works: the branch ends at the first checkpoint, so "two" is gone from view,
  // and both threads are called "One".
  await page.getByText('two', { exact: true }).waitFor({ state: 'detached' });
  await button(page, 'Open sidebar').click();
  await expect.poll(() => threadRow(page, 'One').count()).toBe(2);
});

it('refuses to delete anything without a connection, now and later', async () => {
  const { page, account } = await openThread();
  const refused = async (title: string) => {
    const alert = page.getByRole('alertdialog', { name: title });
    await alert.getByText("We couldn't reach Korvu.").waitFor();
    await alert.getByRole('button', { name: 'OK' }).click();
  };
  await page.context().setOffline(true);
  await service('cut', { account });

  await checkpoint(page, 'Roll back to here');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Roll back' }).click();
  await refused("Couldn't roll the thread back");
  await page.getByText('two', { exact: true }).waitFor();

  await button(page, 'Open sidebar').click();
  await threadRow(page, 'One').click({ button: 'right' });
  await page.getByRole('dialog').getByRole('button', { name: 'Delete', exact: true }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
  await refused("Couldn't delete thread");

  await page.context().setOffline(false);
  await page.reload();
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'One').click();
  // Finding the thread in the list shows that it wasn't deleted late, and finding "two" shows the
  // same of the rollback.
  await page.getByText('two', { exact: true }).waitFor();
});

it('deletes nothing later that lost its connection, when somebody has written on elsewhere', async () => {
  const { page, account } = await openThread();
  const line = await breakableLine(page);
  // Loading again makes the page open its connection after the breakable line has been set up.
  await page.reload();
  const other = await openApp();
  // The account is known by its email address, so it serves to sign in a second device as the same
  // person.
  await signIn(other, { email: account, password: PASSWORD });
  for (const each of [page, other]) {
    await button(each, 'Open sidebar').click();
    await threadRow(each, 'One').click();
    await each.getByText('two', { exact: true }).waitFor();
  }
  await line.cut(account, 'threads.rollbackToMessage');
  await checkpoint(page, 'Roll back to here');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Roll back' }).click();
  // Here the request may have gone out before the break, so the page must not claim that it
  // failed.
  await page.getByText('The connection dropped. Check whether that went through.').waitFor();
  await button(page, 'OK').click();
  await say(other, 'echo three');
  await other.getByText('three', { exact: true }).waitFor();
  await line.mend();
  // Seeing "three" proves that the page has caught up with the other device. Only then does "two"
  // still being there mean that the rollback wasn't sent again.
  await page.getByText('three', { exact: true }).waitFor();
  await page.getByText('two', { exact: true }).waitFor();
});

it('tells only what is so of what is got from the store on a bad line', async () => {
  const { page, account } = await openSignedIn();
  await page.goto('/store');
  // The installation goes through and just its answer is lost, so an alert would tell the person
  // something untrue.
  await service('cut', { account, call: 'skillStore.install', when: 'after' });
  await button(page, 'Get Almanac').first().click();
  await button(page, 'Installed Almanac').first().waitFor();
  expect(await page.getByRole('alertdialog').count()).toBe(0);

  await page.context().setOffline(true);
  await service('cut', { account });
  await button(page, 'Get Beacon Mail').first().click();
  const alert = page.getByRole('alertdialog', { name: "Couldn't sign in to Beacon Mail" });
  await alert.getByText("We couldn't reach Korvu.").waitFor();
  await alert.getByRole('button').click();
  // A button still marked as busy might not take the next press. Without the attribute the value
  // is null, which passes too.
  await expect.poll(() => button(page, 'Get Beacon Mail').first().getAttribute('aria-busy')).not.toBe('true');
  await page.context().setOffline(false);
  await button(page, 'Get Beacon Mail').first().click();
  // The second page is the sign-in window, which shows that the failed attempt doesn't stand in
  // the way of a new one.
  await expect.poll(() => page.context().pages().length).toBe(2);
});

it('reaches the computer of a pull request at once when asked to try again', async () => {
  const { page, account } = await openSignedIn();
  await say(page, 'show pull');
  const card = page.getByRole('button', { name: /^Pull request|#42/ }).last();
  await card.waitFor();
  await service('line', { account, close: 4426 });
  await card.click();
  const again = button(page, 'Try again').last();
  await again.waitFor();
  // The line is mended before the button is pressed, so that the new attempt can succeed.
  await service('line', { account });
  await again.click();
  await page.getByRole('button', { name: /^Comments/ }).waitFor();
});
