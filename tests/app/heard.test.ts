import { expect, it } from 'vitest';

import { SENTENCES } from '../sentences';
import { breakableLine, button, hearAnnouncements, openSignedIn, pressesCount, say, service } from './app';

async function openHeard() {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await page.getByRole('textbox', { name: 'Message' }).waitFor();
  return { page, account, heard: await hearAnnouncements(page) };
}

it.each(SENTENCES)('says what happens after "$says"', async ({ says, presses = [], hears }) => {
  const { page, heard } = await openHeard();
  await say(page, says);
  for (const name of presses) {
    await button(page, name).waitFor();
    await pressesCount(page);
    await button(page, name).press('Enter');
  }
  const sentences = hears.map((words) => (typeof words === 'string' ? words : expect.stringMatching(words)));
  const said = async () => (await heard()).filter((words) => words !== 'Thinking');
  await expect.poll(said, { timeout: 30_000 }).toEqual(sentences);
});

it('tells of steps now and then', async () => {
  const { page, account, heard } = await openHeard();
  await service('pace', { account, pace: 0.25 });
  await say(page, 'show steps');
  await expect.poll(async () => (await heard()).slice(0, 2), { timeout: 30_000 }).toEqual(['Thinking', expect.stringMatching(/^\w+ing\b.{4,}/)]);
});

it('says that a message waits for a line', async () => {
  const { page, account } = await openSignedIn();
  const line = await breakableLine(page);
  const heard = await hearAnnouncements(page);
  await say(page, 'echo Now');
  await button(page, 'Retry').waitFor();
  await line.cut(account);
  await line.isCut();
  await say(page, 'echo Later');
  await expect.poll(heard).toContain('Not sent yet');
});

it('is heard while a menu is open', async () => {
  const { page, heard } = await openHeard();
  await say(page, 'show dusk');
  await button(page, 'Add photos, files and more').click();
  await button(page, 'Files').waitFor();
  await expect.poll(async () => (await heard()).at(-1), { timeout: 30_000 }).toMatch(/^Because the blue/);
  expect(await button(page, 'Files').isVisible()).toBe(true);
});
