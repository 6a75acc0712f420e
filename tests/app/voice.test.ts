import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { button, goBack, hearAnnouncements, openApp, openSignedIn, PASSWORD, pressesCount, say, service, signIn, threadRow } from './app';

declare const window: { tracks: MediaStreamTrack[] };

/** Gives the page a microphone that hears a steady tone. */
const plugIn = (page: Page) =>
  page.evaluate(() => {
    window.tracks = [];
    navigator.mediaDevices.getUserMedia = async () => {
      const context = new AudioContext();
      const tone = new OscillatorNode(context);
      const { stream } = tone.connect(new MediaStreamAudioDestinationNode(context)) as MediaStreamAudioDestinationNode;
      tone.start();
      window.tracks.push(...stream.getTracks());
      return stream;
    };
  });

const listening = (page: Page) => page.evaluate(() => window.tracks.filter(({ readyState }) => readyState === 'live').length);

it('holds a call, which goes on in its corner and leaves its words in the thread', async () => {
  const { page, account } = await openSignedIn();
  const held = () => service('run', { account, call: 'voice.held', args: {} });
  await button(page, 'Voice mode').waitFor();
  await plugIn(page);
  await button(page, 'Voice mode').click();
  for (const mood of ['Listening', 'Speaking']) await page.getByRole('img', { name: mood, exact: true }).waitFor();
  // What it covers is out of reach.
  expect(await button(page, 'Voice mode').count()).toBe(0);
  await button(page, 'Minimize').click();
  // Whoever asks for another call finds this one. The way back makes it small, too.
  await button(page, 'Voice mode').click();
  await button(page, 'Minimize').waitFor();
  await goBack(page);
  await page.getByRole('button', { name: /^Expand the call/ }).waitFor();
  await page.getByText('Hi! I can hear you well. What would you like to talk about?').waitFor();
  expect(await listening(page)).toBe(1);

  // The first message of a thread has nothing above it, and still comes to rest below the call.
  await say(page, 'echo Here');
  const topOf = async (name: RegExp) => (await page.getByLabel(name).last().boundingBox())!.y;
  await expect.poll(async () => (await topOf(/^echo Here$/)) - (await topOf(/^Expand the call/))).toBeGreaterThan(56);

  // A sheet doesn't cover it, and stays open when the call is touched.
  await button(page, 'Open sidebar').click();
  await button(page, 'Settings').click();
  await page.getByRole('heading', { name: 'Settings' }).waitFor();
  await button(page, 'Mute').click();
  await button(page, 'Unmute').waitFor();
  // Tab leads to it from the sheet, and Escape only makes it small again.
  await button(page, 'Sign out').focus();
  await page.keyboard.press('Tab');
  await expect.poll(() => page.evaluate(() => document.activeElement?.closest('[popover]') != null)).toBe(true);
  await page.getByRole('button', { name: /^Expand the call/ }).press('Enter');
  await button(page, 'Minimize').waitFor();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: /^Expand the call/ }).waitFor();
  expect(await page.getByRole('heading', { name: 'Settings' }).count()).toBe(1);

  await button(page, 'End the call').click();
  await expect.poll(held).toEqual([{ status: 'ended', isOpen: false }]);
  await expect.poll(() => listening(page)).toBe(0);
  await expect.poll(() => button(page, 'End the call').count()).toBe(0);
});

it('leaves no empty room over its thread once another message has come after it', async () => {
  const { page } = await openSignedIn();
  await button(page, 'Voice mode').waitFor();
  await plugIn(page);
  await button(page, 'Voice mode').click();
  await button(page, 'Minimize').click();
  await say(page, 'echo During');
  await button(page, 'Retry').waitFor();
  await button(page, 'End the call').click();
  await say(page, 'echo After');
  await button(page, 'Retry').nth(1).waitFor();
  const topOf = async (words: string) => (await page.getByLabel(words, { exact: true }).boundingBox())!.y;
  await page.mouse.move(195, 400);
  await page.mouse.wheel(0, -5000);
  await expect.poll(() => topOf('echo During')).toBeLessThan(250);
});

it('fills the window without its small one beside it', async () => {
  const { page } = await openSignedIn();
  await button(page, 'Voice mode').waitFor();
  await plugIn(page);
  const topOfStage = page.evaluate(async () => {
    for (;;) {
      await new Promise(requestAnimationFrame);
      const [small, stage] = ['Expand the call', 'Minimize'].map((name) => document.querySelector(`[aria-label^="${name}"]`)?.getBoundingClientRect());
      if (stage && (stage.top < 60 || small!.left < innerWidth)) return stage.top;
    }
  });
  await button(page, 'Voice mode').click();
  expect(await topOfStage).toBeLessThan(60);
});

it('takes a second tap on what makes it or its pictures small for nothing else', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await button(page, 'Voice mode').waitFor();
  await plugIn(page);
  await button(page, 'Voice mode').click();
  await page.getByText('Generating…').first().waitFor();
  // Each further picture would bring them back.
  await service('pace', { account, pace: 0 });
  for (const name of ['Minimize', 'Hide pictures']) {
    await button(page, name).click({ trial: true });
    const { x, y, width, height } = (await button(page, name).boundingBox())!;
    const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2);
    await tap();
    await tap();
    await expect.poll(() => button(page, name).count()).toBe(0);
  }
  await pressesCount(page);
  // Neither has the thread list come, nor the call ended.
  await button(page, 'Open sidebar').click({ trial: true });
  await button(page, 'End the call').click();
});

it('says why there is no call', async () => {
  const { page, account } = await openSignedIn();
  await button(page, 'Voice mode').waitFor();
  await plugIn(page);
  await service('run', { account, call: 'voice.planNext', args: { refusal: 'You have used up your voice time.' } });
  await button(page, 'Voice mode').click();
  await page.getByText('You have used up your voice time.').waitFor();
  await expect.poll(() => listening(page)).toBe(0);
  await button(page, 'Close').click();
  await expect.poll(() => button(page, 'Close').count()).toBe(0);
});

/** Begins a call and makes it small. */
async function callAside(page: Page) {
  await button(page, 'Voice mode').waitFor();
  await plugIn(page);
  await button(page, 'Voice mode').click();
  await button(page, 'Minimize').click();
}

const FIRST_WORDS = 'Hi! I can hear you well. What would you like to talk about?';

const option = async (page: Page, name: string) => {
  await button(page, 'Thread options').click();
  await page.getByText(name, { exact: true }).click();
};

it('ends before its thread is locked, so that no word of it is lost or leaks', async () => {
  const { page, account } = await openSignedIn();
  await callAside(page);
  await page.getByText(FIRST_WORDS).waitFor();
  await option(page, 'Lock');
  await button(page, 'Set a password').click();
  await page.getByText('Locking the thread ends your voice call about it.').waitFor();
  await page.getByPlaceholder('Password', { exact: true }).fill('An old pier in winter');
  await page.getByPlaceholder('Confirm password').fill('An old pier in winter');
  await button(page, 'Lock this thread').click();
  await expect.poll(() => listening(page)).toBe(0);
  await page.getByText(/^[0-9A-Z]{5}-/).waitFor();
  expect(await service('run', { account, call: 'voice.held', args: {} })).toEqual([{ status: 'ended', isOpen: false }]);
  expect(await service('holds', { account, words: 'hear you well' })).toEqual([]);
});

it('ends with its thread when another device deletes that', async () => {
  const { page, account } = await openSignedIn();
  await callAside(page);
  await page.getByText(FIRST_WORDS).waitFor();
  const other = await openApp();
  await signIn(other, { email: account, password: PASSWORD });
  await button(other, 'Open sidebar').click();
  await threadRow(other, 'Voice call').click();
  await option(other, 'Delete');
  await button(other, 'Delete').click();
  await page.getByText('This thread was deleted, so the call has ended.').waitFor();
  await expect.poll(() => listening(page)).toBe(0);
});

it('leaves a question open that is asked during it, with what was chosen', async () => {
  const { page, account } = await openSignedIn();
  await service('pace', { account, pace: 10 });
  await callAside(page);
  await page.getByText(FIRST_WORDS).waitFor();
  await say(page, 'show question');
  await page.getByRole('radio', { name: 'Four to six' }).click();
  await page.getByText('While we talk, I’ll paint something for you. It takes a few seconds.').waitFor();
  expect(await page.getByRole('radio', { name: 'Four to six' }).isChecked()).toBe(true);
  for (let step = 1; step < 4; step += 1) {
    await button(page, 'Next').click();
    await pressesCount(page);
  }
  await button(page, 'Send').first().click();
  await page.getByText('Answered', { exact: true }).waitFor();
});

it('throws nobody out of what they do while it connects', async () => {
  const { page, account } = await openSignedIn();
  await service('run', { account, call: 'voice.planNext', args: { waits: 4000 } });
  await callAside(page);
  await say(page, 'echo A reply of my own');
  await button(page, 'Retry').waitFor();
  await page.getByRole('button', { name: 'Expand the call, Listening' }).waitFor();
  await page.waitForTimeout(500);
  expect(await button(page, 'Retry').count()).toBe(1);
});

it('has a screen reader say how the call stands', async () => {
  const { page } = await openSignedIn();
  await button(page, 'Voice mode').waitFor();
  const heard = await hearAnnouncements(page);
  await button(page, 'Voice mode').waitFor();
  await plugIn(page);
  await button(page, 'Voice mode').click();
  await expect.poll(heard).toContain('Listening');
  await button(page, 'End the call').click();
  await expect.poll(async () => (await heard()).at(-1)).toMatch(/^Call ended/);
});
