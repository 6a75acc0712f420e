import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';

import { button, openSignedIn, service } from './app';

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
  await page.goBack();
  await page.getByRole('button', { name: /^Expand the call/ }).waitFor();
  await page.getByText('Hi! I can hear you well. What would you like to talk about?').waitFor();
  expect(await listening(page)).toBe(1);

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
  expect(await listening(page)).toBe(0);
  await expect.poll(() => button(page, 'End the call').count()).toBe(0);
});

it('says why there is no call', async () => {
  const { page, account } = await openSignedIn();
  await button(page, 'Voice mode').waitFor();
  await plugIn(page);
  await service('run', { account, call: 'voice.planNext', args: { refusal: 'You have used up your voice time.' } });
  await button(page, 'Voice mode').click();
  await page.getByText('You have used up your voice time.').waitFor();
  expect(await listening(page)).toBe(0);
  await button(page, 'Close').click();
  await expect.poll(() => button(page, 'Close').count()).toBe(0);
});
