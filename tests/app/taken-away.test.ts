import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';

import { openSignedIn, say, service } from './app';

type Row = { id: string; role: string };

/** What another device of the person knows and does. */
function otherDevice(account: string) {
  const read = (query: string, args: object) => service('elsewhere', { account, query, args });
  const rows = async () => {
    const [thread] = (await read('threads:listForCurrentUser', {})) as { id: string }[];
    const listed = (await read('messages:listForThread', { threadId: thread!.id })) as Row[];
    return listed.map((row) => ({ ...row, threadId: thread!.id }));
  };
  return { read, rows, act: (mutation: string, args: object) => service('elsewhere', { account, mutation, args }) };
}

type Device = ReturnType<typeof otherDevice>;

const FIELDS: [string, { says: string; field: (page: Page) => Promise<unknown>; takeAway: (device: Device) => Promise<unknown>; left: RegExp }][] = [
  [
    'an answer',
    {
      says: 'show question',
      field: (page) => page.getByRole('textbox', { name: 'How many will you be?' }).click(),
      async takeAway({ rows, act }) {
        const { id: messageId, threadId } = (await rows()).at(-1)!;
        await act('messages:answerQuestionPhase', { threadId, messageId, answers: [{ id: 'guests', selected: ['Two'] }] });
      },
      left: /^first/,
    },
  ],
  [
    'a changed message',
    {
      says: 'echo one',
      async field(page) {
        await say(page, 'echo two');
        await page.getByText('two', { exact: true }).waitFor();
        await page.getByText('echo two', { exact: true }).click({ button: 'right' });
        await page.getByText('Edit', { exact: true }).click();
        await page.getByRole('textbox', { name: 'Edit message' }).fill('');
      },
      async takeAway({ rows, act }) {
        const { id: messageId, threadId } = (await rows())[1]!;
        await act('threads:rollbackToMessage', { threadId, messageId });
      },
      left: /^first/,
    },
  ],
  [
    'a secret',
    {
      says: 'show secret',
      field: (page) => page.getByLabel('Password of your booking').click(),
      async takeAway({ rows, read, act }) {
        const { threadId } = (await rows())[0]!;
        const { id } = (await read('secureInput:pending', { threadId })) as { id: string };
        await act('secureInput:decline', { id });
      },
      left: /^$/,
    },
  ],
];

test.each(FIELDS)('%s that is settled elsewhere leaves its words, and takes no key along', async (_, { says, field, takeAway, left }) => {
  const { page, account } = await openSignedIn({ hasTouch: false });
  await service('pace', { account, pace: 10 });
  await say(page, says);
  await field(page);
  await page.keyboard.type('first', { delay: 30 });
  const device = otherDevice(account);
  const before = (await device.rows()).filter(({ role }) => role === 'user').length;
  // Whoever types looks at their hands.
  await Promise.all([page.keyboard.type('.'.repeat(20), { delay: 60 }), takeAway(device)]);
  await page.keyboard.type('LATER', { delay: 60 });
  const fields = await page.locator('input, textarea').evaluateAll((all) => all.map((each) => (each as HTMLInputElement).value).join());
  expect(fields).not.toContain('LATER');
  await page.keyboard.press('Enter');

  const message = page.getByRole('textbox', { name: 'Message', exact: true });
  await expect.poll(() => message.inputValue()).toMatch(left);
  expect((await device.rows()).filter(({ role }) => role === 'user').length).toBeLessThanOrEqual(before);
});
