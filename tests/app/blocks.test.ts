/*
 * Four tests drive signed-in pages through replies that hold controls, such as sliders, choices
 * and text fields. They set a pace for the account, ask for a known reply by its "show" message,
 * and work on the controls once the reply has come. One test looks at what is drawn while a reply
 * arrives and at what Copy gives. The others look for the set values again after a reload, on a
 * second signed-in page, after a cut connection, or in the next message.
 */
import { expect, it } from 'vitest';

import { breakableLine, button, openApp, openSignedIn, PASSWORD, pressesCount, say, service, signIn, threadRow } from './app';

it('shows no half-written mark while blocks arrive, and copies them as Markdown', async () => {
  const { page, account } = await openSignedIn({ permissions: ['clipboard-read', 'clipboard-write'] });
  await service('pace', { account, pace: 10 });
  // The observer has to be in place before the message is sent, or the first changes would go
  // unseen. It keeps its finds in a global of the page, which the last line of the test reads
  // back.
  await page.evaluate(() => {
    const seen: string[] = [];
    Object.assign(globalThis, { seen });
    new MutationObserver(() => {
      // innerText holds what is drawn, so a mark counts when a reader would see it. Up to nine
      // characters on both sides are kept to show where it happened: "Put **Savings" is recorded
      // whole, as four characters stand before the mark and seven after it.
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
  // A missing list would fail here as well, so this also shows that the page is still the one in
  // which the observer was set up.
  expect(await page.evaluate(() => (globalThis as { seen?: string[] }).seen)).toEqual([]);
});

it('lets people use blocks that are written in the ways of web pages and scripts, and keeps what they set', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 50 });
  await say(page, 'show habits');
  await button(page, 'Copy').waitFor();
  // Waits until presses count before it clicks, as a click on a control that has just appeared may
  // be ignored. The exact name keeps a longer label from matching.
  const press = async (role: 'radio' | 'button' | 'checkbox', name: string) => {
    await pressesCount(page);
    await page.getByRole(role, { name, exact: true }).click();
  };
  await press('radio', 'Large');
  await press('button', 'Add two');
  await press('button', 'Double');
  await press('checkbox', 'Eggs');
  await press('button', 'Why?');
  await press('radio', 'Canberra');
  // Runs before and after the reload with the same words, so what was set has to come back without
  // another press.
  const check = async () => {
    for (const words of ['Size l: 6, and 1 in the bag', 'Because.', 'Not the largest city.']) await page.getByText(words, { exact: true }).waitFor();
  };
  await check();
  await page.reload();
  await button(page, 'Open sidebar').click();
  await threadRow(page, 'Out of habit').click();
  await check();
});

it('keeps what people set in blocks, also for their other devices', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 50 });
  await say(page, 'show blocks');
  await button(page, 'Copy').waitFor();

  await page.getByRole('radio', { name: 'Tejo' }).click();
  const slider = page.getByRole('slider', { name: 'Each month' });
  // The answer above it may still be unfolding.
  await slider.hover();
  // The hover waits until the slider has stopped moving, and the box is measured after that. The
  // raw mouse moves below go to plain coordinates and would miss a slider that still shifts.
  const { x, y, width, height } = (await slider.boundingBox())!;
  await page.mouse.move(x + width / 2, y + height / 2);
  await page.mouse.down();
  // The drag starts with a short move from the middle and ends 20 pixels past the right edge. For
  // a slider 200 wide, that is 100, then 120, then 220 from its left side. The value must stop at
  // the €500 that the check expects.
  await page.mouse.move(x + width / 2 + 20, y + height / 2, { steps: 3 });
  await page.mouse.move(x + width + 20, y + height / 2, { steps: 3 });
  await page.mouse.up();
  await page.getByRole('radio', { name: 'Sunday' }).click();
  await page.getByRole('textbox', { name: 'Name' }).fill('Ada');

  // Takes the page as a parameter, so that the first page, the same page reloaded and the second
  // device are held to the same values. The slider is polled because reading an attribute doesn't
  // wait for it to change.
  const check = async (shown: typeof page) => {
    await shown.getByText('€60,000', { exact: true }).waitFor();
    await expect.poll(() => shown.getByRole('slider', { name: 'Each month' }).getAttribute('aria-valuetext')).toBe('€500');
    await shown.getByText('It comes from Spain').waitFor();
    await shown.getByText('Nothing at all.').waitFor();
    expect(await shown.getByRole('textbox', { name: 'Name' }).inputValue()).toBe('Ada');
  };
  const reopen = async (shown: typeof page) => {
    await button(shown, 'Open sidebar').click();
    await threadRow(shown, 'Things to try').click();
    await check(shown);
  };
  await check(page);
  const line = await breakableLine(page);
  await page.reload();
  await reopen(page);

  const other = await openApp();
  await signIn(other, { email: account, password: PASSWORD });
  await reopen(other);

  // The name is changed while the line is cut, and the page is reloaded before the line is mended.
  // So "Grace" has to outlive the page in which it was typed, and still reach the other one.
  await line.cut(account);
  await page.getByRole('textbox', { name: 'Name' }).fill('Grace');
  await page.reload();
  await line.mend();
  // The other page is neither reloaded nor touched, so the new name must arrive there by itself.
  await expect.poll(() => other.getByRole('textbox', { name: 'Name' }).inputValue()).toBe('Grace');
});

it('sends a message behind what was set just before it, and steers a reply under way', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 50 });
  await say(page, 'show values');
  await button(page, 'One more').click();
  await page.getByText('cups: 3').waitFor();
  // The message is written first, so that Send can follow the slider at once. The reply has to
  // know of the step from 3 to 4 made just before.
  await page.getByRole('textbox', { name: 'Message' }).fill('What have I set?');
  await page.getByRole('slider', { name: 'Cups' }).press('ArrowRight');
  await button(page, 'Send').click();
  await page.getByText('cups: 4').waitFor();

  await service('pace', { account, pace: 1 });
  // Sixty times 18 characters make 1080, so that the reply is still under way when the button
  // below is pressed. The Stop button is the sign that it has begun.
  await say(page, `echo ${'Once upon a time. '.repeat(60)}`);
  await button(page, 'Stop').waitFor();
  await button(page, 'One more').click();
  await page.getByText('Understood: “What have I set?”.').waitFor();
  // Counting doesn't wait, so it comes after the answer has been seen. Earlier, it would pass just
  // because nothing had arrived yet.
  expect(await page.getByText('cups: 5').count()).toBe(0);
});
