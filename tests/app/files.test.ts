import { expect, test } from 'vitest';

import { attach, button, openSignedIn, say, service } from './app';

const file = (name: string) => new RegExp(`^${name.replaceAll('.', '\\.')}, `);

test('files that a reply hands over open in the app, and tell nobody', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await say(page, 'show files');
  const card = (name: string) => page.getByRole('button', { name: file(name) });
  await card('notes.md.gz').waitFor();

  const asked: string[] = [];
  page.on('request', (request) => asked.push(request.url()));
  await card('notes.md').click();
  await page.getByText('Bring something that is broken.').waitFor();
  // The picture in it is a link, and the links have no icons of their sites.
  await page.getByRole('link', { name: 'The hall' }).waitFor();
  await button(page, 'Close').click();

  await card('tables.csv').click();
  await page.getByText('Lamps and radios').waitFor();
  expect(asked.filter((url) => /example\.com|\/ip3\//.test(url))).toEqual([]);

  const save = async () => {
    const saved = page.waitForEvent('download');
    await button(page, 'Save').last().click();
    return (await saved).suggestedFilename();
  };
  expect(await save()).toBe('tables.csv');
  await button(page, 'Close').click();
  await button(page, 'Open Which table?').click();
  expect(await save()).toBe('index.html');
});

test('a thread lists what was sent in it and shows it', async () => {
  const { page } = await openSignedIn();
  await attach(page, 'Files', { name: 'plan.md', mimeType: 'text/markdown', buffer: Buffer.from('# Harvest\n\nOn Monday.') });
  await button(page, 'Remove plan.md').waitFor();
  await say(page, 'Read this');
  await button(page, 'Thread options').click();
  await button(page, 'Files').click();
  await page.getByRole('dialog').getByRole('button', { name: file('plan.md') }).click();
  await page.getByText('On Monday.').waitFor();
});

test('files sent later in a thread open, too', async () => {
  const { page } = await openSignedIn();
  await say(page, 'Hello');
  await page.getByRole('button', { name: 'Thread options' }).waitFor();
  await attach(page, 'Files', { name: 'crew.csv', mimeType: 'text/csv', buffer: Buffer.from('Name,Boat\nAna,Ada') });
  await button(page, 'Remove crew.csv').waitFor();
  await say(page, 'Read this');
  await page.getByText('This came with your message').waitFor();
  await page.getByRole('button', { name: file('crew.csv') }).last().click();
  await page.getByText('Boat').waitFor();
});

test('a suggested project takes the chat in', async () => {
  const { page } = await openSignedIn();
  await say(page, 'show project');
  await button(page, 'Start project').click();
  await page.getByText('Project started. This chat is in it.').waitFor();
  await button(page, 'Open sidebar').click();
  await page.getByRole('button', { name: /^Open workshop/ }).first().waitFor();
});
