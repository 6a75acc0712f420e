import { expect, it } from 'vitest';

import { starters } from '../../service/replies';
import { button, openSignedIn, service } from './app';

it('puts spoken words at the caret, though a suggestion is pressed or the connection breaks before they are found', async () => {
  const { page, account } = await openSignedIn();
  // A voice of one tone.
  await page.evaluate(() => {
    const devices = {
      async getUserMedia() {
        const sound = new AudioContext();
        const voice = sound.createOscillator();
        const microphone = sound.createMediaStreamDestination();
        voice.connect(microphone);
        voice.start();
        return microphone.stream;
      },
    };
    Object.defineProperty(navigator, 'mediaDevices', { value: devices });
  });
  await service('run', { account, call: 'voiceInput.setWords', args: { words: ' two eggs ' } });

  const field = page.getByRole('textbox', { name: 'Message' });
  const { prompt } = starters[0]!;
  await button(page, 'Dictate').click();
  await page.getByLabel(/^Recording, [1-9]/).waitFor();
  await button(page, prompt).click();
  await expect.poll(() => field.inputValue()).toBe(`${prompt} two eggs`);

  await service('cut', { account, call: 'messages.generateAttachmentUploadUrl', when: 'after' });
  await field.fill('Buy and milk');
  await field.evaluate((element: HTMLTextAreaElement) => element.setSelectionRange(4, 4));
  await button(page, 'Dictate').click();
  await page.getByLabel(/^Recording, [1-9]/).waitFor();
  await button(page, 'Done').click();
  await page.getByRole('progressbar', { name: 'Transcribing' }).waitFor();
  await service('cut');
  await expect.poll(() => field.inputValue()).toBe('Buy two eggs and milk');
  expect(await field.evaluate((element: HTMLTextAreaElement) => element.selectionStart)).toBe('Buy two eggs'.length);

  // Nobody listens behind the thread list.
  await button(page, 'Dictate').click();
  await page.getByLabel(/^Recording, [1-9]/).waitFor();
  await button(page, 'Open sidebar').click();
  const covered = page.getByRole('textbox', { name: 'Message', includeHidden: true });
  await expect.poll(() => covered.inputValue()).toBe('Buy two eggs two eggs and milk');
});
