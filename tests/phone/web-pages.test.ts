import { expect, it } from 'vitest';

import { openSignedIn } from './app';

const { ask, see, press, pages } = await openSignedIn();

/** What all web views show, with the frames in them. */
async function shown() {
  const frames = (await pages()).flatMap((page) => page.frames());
  return (await Promise.all(frames.map((frame) => frame.evaluate('document.body?.innerText ?? ""').catch(() => '')))).join('\n');
}
const showsPage = (text: string) => expect.poll(shown).toContain(text);

it('runs visuals', async () => {
  await ask('show visuals');
  await see('Have a good trip!');
  await showsPage('Berths for sails: 1');
  await showsPage('Where is fresh water?');
  await see('This was stopped');
});

it('draws diagrams', async () => {
  await ask('show diagrams');
  // Only what is drawn can be zoomed.
  await see('Zoom in');
});

it('opens a document to write in', async () => {
  await ask('show document');
  await see('The sign goes on the door.');
  await press('Open Running an open workshop');
  await showsPage('People bring');
});
