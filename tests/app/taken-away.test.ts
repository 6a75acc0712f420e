import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';

import { button, goBack, openSignedIn, pressesCount, say, service } from './app';

type Row = { id: string; role: string; content: string; threadId: string };

/** What another device of the person knows and does. */
function otherDevice(account: string) {
  const read = (query: string, args: object) => service('elsewhere', { account, query, args });
  /** The id of the only thing that there is, or of the latest. */
  const first = async (query: string, args = {}) => ([await read(query, args)].flat() as { id: string }[])[0]!.id;
  const rows = async () => {
    const threadId = await first('threads:listForCurrentUser');
    const listed = (await read('messages:listForThread', { threadId })) as Row[];
    return listed.map((row) => ({ ...row, threadId }));
  };
  /** Every message of the person, in all threads. */
  const said = async () => {
    const threads = (await read('threads:listForCurrentUser', {})) as { id: string }[];
    const all = await Promise.all(threads.map(({ id: threadId }) => read('messages:listForThread', { threadId }) as Promise<Row[]>));
    return all.flat().flatMap(({ role, content }) => (role === 'user' ? content : []));
  };
  return { read, first, rows, said, act: (mutation: string, args: object) => service('elsewhere', { account, mutation, args }) };
}

type Device = ReturnType<typeof otherDevice>;

interface Field {
  /** Leads to the field, which waits for letters then. */
  open: (page: Page, device: Device) => Promise<unknown>;
  takeAway: (device: Device) => Promise<unknown>;
  /** Its words are found again in the message field of the same chat, in a new chat, or nowhere. */
  left: 'here' | 'in a new chat' | 'nowhere';
}

const message = (page: Page) => page.getByRole('textbox', { name: 'Message', exact: true });

async function openProject(page: Page) {
  await button(page, 'Open sidebar').click();
  await page.getByRole('button', { name: /^Allotment, project/ }).click();
}

/** What nobody can open. */
const SEALED = `klk1.${'A'.repeat(16)}.${'A'.repeat(22)}`;

const FIELDS: Record<string, Field> = {
  'an answer': {
    async open(page) {
      await say(page, 'show question');
      await page.getByRole('textbox', { name: 'How many will you be?' }).click();
    },
    async takeAway({ rows, act }) {
      const { id: messageId, threadId } = (await rows()).at(-1)!;
      await act('messages:answerQuestionPhase', { threadId, messageId, answers: [{ id: 'guests', selected: ['Two'] }] });
    },
    left: 'here',
  },
  'a changed message': {
    async open(page) {
      await say(page, 'echo two');
      await page.getByText('two', { exact: true }).waitFor();
      await page.getByText('echo two', { exact: true }).click({ button: 'right' });
      await page.getByText('Edit', { exact: true }).click();
      await page.getByRole('textbox', { name: 'Edit message' }).fill('');
    },
    async takeAway({ rows, act }) {
      const { id: messageId, threadId } = (await rows()).at(-3)!;
      await act('threads:rollbackToMessage', { threadId, messageId });
    },
    left: 'here',
  },
  'a field in a reply': {
    async open(page) {
      await say(page, 'show blocks');
      await button(page, 'Copy').last().waitFor();
      await page.getByRole('textbox', { name: 'Name', exact: true }).click();
    },
    async takeAway({ rows, act }) {
      const { id: messageId, threadId } = (await rows()).at(-1)!;
      await act('messages:resetAssistantMessage', { threadId, messageId });
    },
    left: 'here',
  },
  'a secret': {
    async open(page) {
      await say(page, 'show secret');
      await page.getByLabel('Password of your booking').click();
    },
    async takeAway({ rows, first, act }) {
      const { threadId } = (await rows())[0]!;
      await act('secureInput:decline', { id: await first('secureInput:pending', { threadId }) });
    },
    left: 'nowhere',
  },
  'the instructions of a project': {
    async open(page, { act }) {
      await act('folders:createFolder', { name: 'Allotment' });
      await openProject(page);
      await page.getByRole('tab', { name: 'Instructions', exact: true }).click();
      await page.getByRole('textbox', { name: 'Project instructions' }).click();
    },
    takeAway: async ({ first, act }) => act('folders:deleteFolder', { folderId: await first('folders:listForCurrentUser') }),
    left: 'in a new chat',
  },
  'a skill': {
    async open(page, { act }) {
      await act('customSkills:addSkill', { name: 'Letters', description: '', instructions: '' });
      await button(page, 'Open sidebar').click();
      await button(page, 'Settings').click();
      await page.getByText('Personalization', { exact: true }).waitFor();
      await page.getByText('Integrations', { exact: true }).last().click();
      await page.getByText('Letters', { exact: true }).click();
      await page.getByRole('textbox', { name: 'Instructions' }).click();
    },
    async takeAway({ read, act }) {
      const skills = (await read('customSkills:listSkills', {})) as { id: string; name: string }[];
      await act('customSkills:removeSkill', { id: skills.find(({ name }) => name === 'Letters')!.id });
    },
    left: 'in a new chat',
  },
  'a password': {
    async open(page, { rows, act }) {
      await say(page, 'echo three');
      await button(page, 'Copy').waitFor();
      const all = await rows();
      const lock = { version: 1, salt: '', iterations: 1, passwordWrapped: '', recoveryWrapped: '' };
      const bodies = all.map(({ id: messageId }) => ({ messageId, content: SEALED }));
      await act('lockedThreads:lockThread', { threadId: all[0]!.threadId, lock, lockedTitle: SEALED, bodies });
      await page.getByPlaceholder('Password', { exact: true }).click();
    },
    async takeAway({ rows, act }) {
      const all = await rows();
      const bodies = all.map(({ id: messageId }) => ({ messageId, content: 'Three' }));
      await act('lockedThreads:removeLock', { threadId: all[0]!.threadId, title: 'Three', bodies });
    },
    left: 'nowhere',
  },
  'the name of a thread': {
    async open(page) {
      await button(page, 'Thread options').click();
      await page.getByText('Rename', { exact: true }).click();
      await page.getByRole('dialog').getByRole('textbox').fill('');
    },
    takeAway: async ({ rows, act }) => act('threads:deleteThread', { threadId: (await rows())[0]!.threadId }),
    left: 'nowhere',
  },
};

test('a field that is taken away leaves its words where they are found, and takes no key along', { timeout: 120_000 }, async () => {
  const { page, account } = await openSignedIn({ hasTouch: false });
  await service('pace', { account, pace: 20 });
  const device = otherDevice(account);
  for (const [name, { open, takeAway, left }] of Object.entries(FIELDS)) {
    await open(page, device);
    await page.keyboard.type('first', { delay: 30 });
    // Whoever types looks at their hands.
    await Promise.all([page.keyboard.type('.'.repeat(20), { delay: 60 }), takeAway(device)]);
    await page.keyboard.type('LATER', { delay: 60 });
    await page.keyboard.press('Enter');
    const fields = await page.locator('input, textarea').evaluateAll((all) => all.map((each) => (each as HTMLInputElement).value).join());
    expect(fields, name).not.toContain('LATER');
    expect(await service('holds', { account, words: 'LATER' }), name).toEqual([]);
    expect(await device.said(), name).not.toContainEqual(expect.stringContaining('first'));

    if (left === 'in a new chat') {
      await page.getByRole('alertdialog').getByRole('button').click();
      while (!(await button(page, 'Open sidebar').isVisible())) await goBack(page);
      await button(page, 'Open sidebar').click();
      await page.getByRole('button', { name: /^first/ }).click();
    }
    await expect.poll(() => message(page).inputValue(), { message: name }).toMatch(left === 'nowhere' ? /^$/ : /^first/);
    await message(page).fill('');
    await pressesCount(page);
  }
});
