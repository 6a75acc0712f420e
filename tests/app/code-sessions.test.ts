/*
 * Three tests follow the cards of code sessions inside a chat. The first takes one session from
 * Start through two decisions, a choice and a secret to its end, and compares the steps that the
 * service has noted with what was pressed. The other two let a second reply grow while cards wait
 * for an answer, and measure whether buttons and the sent message stay where they are. The service
 * sets the pace, causes a failure and tells what reached it.
 */
import { expect, test } from 'vitest';

import { button, fingers, openSignedIn, pressesCount, say, service } from './app';

test('a session on the computer is started, watched, answered and opened', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 3 });
  // The heights that the card has from its first drawing on.
  await page.evaluate(() => {
    // A set keeps each height once, so the single 100 expected near the end means that no
    // looked-at frame had another height.
    const heights = new Set<number>();
    // Calls itself again for each frame and runs as long as the page does. It starts before the
    // message is sent, so that the card is also measured while it is loading.
    const look = () => {
      const card = document.querySelector('[aria-label="Loading code session"], [aria-label^="Show the ferry times,"]');
      if (card) heights.add(Math.round((card as HTMLElement).offsetHeight));
      requestAnimationFrame(look);
    };
    look();
    Object.assign(window, { heights });
  });
  await say(page, 'show session');
  await button(page, 'Start').press('Enter');
  // The button gives way to another one, and the keys go on there.
  await expect.poll(() => page.evaluate(() => document.activeElement?.textContent)).toBe('Open');

  // A press on a card that has only just come doesn't count.
  const decide = async (command: string, decision: string) => {
    await page.getByText(command).waitFor();
    await pressesCount(page);
    await button(page, decision).click();
  };
  await decide('npm install', 'Approve');
  await decide('rm -rf', 'Decline');

  await page.getByRole('radio', { name: /^As a table/ }).click();
  // The page may hold a Send button that is disabled. The filter passes over it and takes the one
  // that can be pressed.
  await page.getByRole('button', { name: 'Send', exact: true, disabled: false }).click();

  const secret = page.locator('input[type=password]');
  await secret.waitFor();
  // The refusal is arranged before the first Enter, so that this try fails with the given words
  // and the second one goes through.
  await service('run', { account, call: 'codeTasks.refuseNext', args: { words: 'The computer fell asleep.' } });
  await secret.fill('seagull');
  await secret.press('Enter');
  await page.getByText('The computer fell asleep.').waitFor();
  // After a failure the field must be empty but still have the focus: the second try types into
  // the page and not into the field, so it would be lost otherwise.
  expect(await secret.inputValue()).toBe('');
  // The keys are still there.
  await page.keyboard.type('seagull');
  await page.keyboard.press('Enter');

  await page.getByText('Edited 2 files, ran 2 commands').waitFor();
  const [session] = (await service('run', { account, call: 'codeTasks.told' })) as { steps: string[] }[];
  // The steps may come in any order and among others. "seagull" has seven letters, and the step
  // tells their number instead of the word.
  expect(session?.steps).toEqual(expect.arrayContaining(['Running npm test', 'Left the cache alone', 'Went on with “As a table”', 'Typed 7 characters']));
  await secret.waitFor({ state: 'detached' });
  expect(await page.evaluate(() => [...(window as unknown as { heights: Set<number> }).heights])).toEqual([100]);

  // The assistant tells what came out.
  await page.getByText('The board shows the ferry times now.').waitFor();
  await page.getByRole('button', { name: /^View pull request #42/ }).click();
  await page.getByText('What changed', { exact: true }).waitFor();

  // No browser opens the coding tool. Last, as its own question, which nobody sees here, holds back mouse and keys.
  await page.getByRole('button', { name: 'Open', exact: true, includeHidden: true }).first().dispatchEvent('click');
  const failure = page.getByRole('alertdialog', { name: 'Couldn’t open Dovra Code' });
  await failure.waitFor();
  await button(page, 'OK').dispatchEvent('click');
  await failure.waitFor({ state: 'detached' });
});

test('what waits for an answer stays under the finger while a reply grows', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show sessions');
  await page.getByText('Tap one to write to it.').waitFor();
  await service('pace', { account, pace: 2 });
  await page.getByRole('textbox', { name: 'Message' }).fill('show long');
  await button(page, 'Send').last().click();
  await page.getByText('Fires on towers').waitFor();
  await pressesCount(page);

  // Where people see the first button, each time that it is drawn, and where a press between two drawings would find it.
  const places = await button(page, 'Approve').first().evaluate(async (element) => {
    const tops = new Set<number>();
    // An observer reports once soon after it starts to observe, with the place that the browser
    // worked out for that frame. So each round makes a new one and drops it after its first
    // report.
    const look = () =>
      new Promise<void>((done) => {
        const observer = new IntersectionObserver(([entry]) => {
          observer.disconnect();
          tops.add(Math.round(entry!.boundingClientRect.top));
          done();
        });
        observer.observe(element);
      });
    // Without a delay the timer runs as often as the browser allows, and catches places that last
    // for less than a frame.
    const between = setInterval(() => tops.add(Math.round(element.getBoundingClientRect().top)));
    for (const end = performance.now() + 2500; performance.now() < end; ) await look();
    clearInterval(between);
    return [...tops];
  });
  // One pixel is left for rounding: tops of 301 and 302 pass, 301 and 303 don't.
  expect(Math.max(...places) - Math.min(...places)).toBeLessThanOrEqual(1);

  const { x, width } = (await button(page, 'Approve').first().boundingBox())!;
  const touch = await fingers(page);
  // Taps where the button was first measured instead of asking for its place again. The first tap
  // hits it just because it hasn't moved, and the second hits whatever has come to lie there
  // since.
  const tap = async () => {
    await touch('touchStart', [x + width / 2, places[0]! + 18]);
    await touch('touchEnd');
  };
  await tap();
  const told = async () => ((await service('run', { account, call: 'codeTasks.told' })) as { steps: string[] }[]).flatMap(({ steps }) => steps);
  await expect.poll(told).toContain('Changed the sign');
  // The next card comes to lie there.
  await tap();
  // Something that must not happen can't be waited for, so a wrong answer gets half a second to be
  // noted.
  await page.waitForTimeout(500);
  expect(await told()).not.toContain('Asked it');
});

test('a question that comes while a command waits leaves the sent message in its place', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show sessions');
  await page.getByText('Tap one to write to it.').waitFor();
  await service('pace', { account, pace: 1 });
  await page.getByRole('textbox', { name: 'Message' }).fill('show question');
  await button(page, 'Send').last().click();
  await page.getByText('How many will you be?').waitFor();
  // Leaves time for late shifts, as the place is measured once. The sent message must still be
  // near the top, less than 100 pixels down.
  await page.waitForTimeout(1000);
  const sent = await page.getByText('show question', { exact: true }).last().boundingBox();
  expect(sent!.y).toBeLessThan(100);
});
