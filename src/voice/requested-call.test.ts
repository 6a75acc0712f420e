import { expect, it, vi } from 'vitest';

import { takeVoiceLink } from '@/app-state/voice-call-link';
import { requestVoice } from '@/app-state/voice-call-requests';

import { takeRequestedCall } from './requested-call';
import { startVoiceCall } from './voice-calls';

vi.mock('./voice-calls', () => ({ startVoiceCall: vi.fn() }));
vi.mock('@/platform/korvu-voice', () => ({ takeVoiceLinkOnce: () => false }));

const client = {} as never;
const answer = (words: string) =>
  [...document.querySelectorAll<HTMLElement>('dialog[open] button')].find(({ textContent }) => textContent === words)!.click();

it('opens no microphone for a link before the person agrees, and asks once', async () => {
  const started = vi.mocked(startVoiceCall);
  for (const words of ['Cancel', 'Start call']) {
    for (let tap = 0; tap < 2; tap += 1) {
      takeVoiceLink('korvu://voice?thread=a', false);
      takeRequestedCall(client);
    }
    expect(started).not.toHaveBeenCalled();
    answer(words);
    await vi.waitFor(() => expect(document.querySelector('dialog[open]')).toBeNull());
    await new Promise((resolve) => setTimeout(resolve));
  }
  await vi.waitFor(() => expect(started.mock.calls).toEqual([[client, 'a', undefined]]));

  requestVoice({ kind: 'call', threadId: 'b', projectId: 'garden' });
  takeRequestedCall(client);
  expect(started).toHaveBeenLastCalledWith(client, 'b', 'garden');
});
