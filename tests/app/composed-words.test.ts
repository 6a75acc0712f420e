/*
 * One test runs for two kinds of text, the instructions of a project and a document. Each row
 * tells how to open the text with the caret in it, how to read it, and how to change it as another
 * device would. The test starts composing a word, lets the other device write in the middle of it,
 * and finishes the word. The foreign words must wait until then, and both must end up in the text
 * once.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';

import { button, openSignedIn, say, service } from './app';

const DOCUMENT = 'Running an open workshop';

/** Texts that take in what another device writes, also while one writes in them. */
const TEXTS: [string, { open: (page: Page, account: string) => Promise<unknown>; shown: (page: Page) => Promise<string>; change: (account: string) => Promise<unknown> }][] = [
  [
    'the instructions of a project',
    {
      async open(page, account) {
        await service('run', { account, call: 'threads.demo' });
        await button(page, 'Open sidebar').click();
        await page.getByRole('button', { name: /^Book club, project/ }).click();
        await page.getByRole('tab', { name: 'Instructions' }).click();
        // Leaves the caret behind the line break, at the end of the text. Waiting for "Saved"
        // makes sure that the other device changes a text that the server already has.
        await page.getByLabel('Project instructions').fill('First.\n');
        await page.getByText('Saved', { exact: true }).waitFor();
      },
      shown: (page) => page.getByLabel('Project instructions').inputValue(),
      async change(account) {
        const projects = (await service('elsewhere', { account, query: 'folders:listForCurrentUser', args: {} })) as { id: string; name: string }[];
        const projectId = projects.find(({ name }) => name === 'Book club')!.id;
        // The new line goes in front of the old text, so everything behind it moves, including the
        // place where the word is being composed.
        await service('elsewhere', { account, mutation: 'projects:setInstructions', args: { projectId, instructions: 'From elsewhere.\nFirst.\n' } });
      },
    },
  ],
  [
    'a document',
    {
      async open(page, account) {
        await service('pace', { account, pace: 10 });
        await say(page, 'show document');
        await page.getByText('The sign goes on the door.').waitFor();
        await button(page, `Open ${DOCUMENT}`).click();
        // The editor lives in a frame of its own. The click and the End key put the caret behind
        // the heading, in the line that the other device is about to change.
        await page.frameLocator('iframe').locator('.doc-editor').getByRole('heading', { name: DOCUMENT }).click();
        await page.keyboard.press('End');
      },
      shown: (page) => page.frameLocator('iframe').locator('.doc-editor').innerText(),
      async change(account) {
        const texts = (await service('run', { account, call: 'documents.texts' })) as Record<string, string>;
        const [thread] = (await service('elsewhere', { account, query: 'threads:listForCurrentUser', args: {} })) as { id: string }[];
        const rows = (await service('elsewhere', { account, query: 'messages:listForThread', args: { threadId: thread!.id } })) as object[];
        // The id is looked for in the text of all the rows, wherever it is nested. Without a
        // match, taking null apart throws and the test ends here.
        const [, documentId] = /"documentId":"([^"]+)"/.exec(JSON.stringify(rows))!;
        // A string pattern replaces its first occurrence, so just one heading changes: "# Running
        // an open workshop" becomes "# From elsewhere. Running an open workshop".
        const content = texts[DOCUMENT]!.replace('# ', '# From elsewhere. ');
        await service('elsewhere', { account, mutation: 'documents:updateDocumentContent', args: { documentId: documentId!, content } });
      },
    },
  ],
];

test.each(TEXTS)('a word that is composed in %s stays whole while another device writes', async (_, { open, shown, change }) => {
  const { page, account } = await openSignedIn({ hasTouch: false });
  await open(page, account);
  const keyboard = await page.context().newCDPSession(page);
  // Shows text as still being composed, with the caret at its end. Each call replaces the one
  // before, so the word goes from は to はな to 花見 before insertText makes it final.
  const compose = (text: string) => keyboard.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length });
  await compose('は');
  await compose('はな');
  await change(account);
  // Gives the change time to arrive. Without the wait, the next line would pass just because
  // nothing had come yet.
  await page.waitForTimeout(1500);
  expect(await shown(page)).not.toContain('From elsewhere.');
  await compose('花見');
  await keyboard.send('Input.insertText', { text: '花見' });
  await expect.poll(() => shown(page)).toContain('From elsewhere.');
  // Saves and updates may still cross after the word is finished, and these could double or drop
  // something.
  await page.waitForTimeout(3500);
  const text = await shown(page);
  // Each piece found is listed, so a doubled or missing one breaks the comparison. A leftover はな
  // would add は, which lies in the range of the pattern. Sorting makes the order in the text
  // unimportant.
  expect([...(text.match(/[は-ん]|花見|From elsewhere\./g) ?? [])].sort()).toEqual(['From elsewhere.', '花見']);
});
