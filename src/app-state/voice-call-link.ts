import { appLink } from '@/foundation/app-identity';
import { takeVoiceLinkOnce } from '@/platform/korvu-voice';

import { setVoiceExpanded, voiceCallOn } from './voice-call';
import { requestVoice } from './voice-call-requests';

/** Brings the running call back on the whole screen. */
export const VOICE_RETURN_URL = `${appLink}voice?return=1`;

const VOICE_LINK = /^(?:[a-z][\w+.-]*:\/\/\/?)?\/?(voice|voice-demo)\/?(?:\?([^#]*))?(?:#.*)?$/i;

/**
 * Does what a voice link asks for and gives null, as there is no screen to open. Any other path comes back as it is.
 * `initial` is the link that launched the app: it starts a call only when the system says that it was tapped just now,
 * since a restarted app gets its last link once more.
 */
export function takeVoiceLink(path: string, initial: boolean): string | null {
  const link = VOICE_LINK.exec(path);
  if (!link) return path;
  const isFresh = takeVoiceLinkOnce();
  if (initial && !isFresh) return null;
  if (link[1]!.toLowerCase() === 'voice-demo') return null;

  const values = valuesOf(link[2] ?? '');
  if (values.get('return') !== '1') requestVoice({ kind: 'call', threadId: values.get('thread') || null, byLink: true });
  else if (voiceCallOn()) setVoiceExpanded(true);
  return null;
}

function valuesOf(query: string): Map<string, string> {
  const values = new Map<string, string>();
  for (const pair of query.split('&')) {
    const [key = '', value = ''] = pair.split('=');
    try {
      values.set(decodeURIComponent(key), decodeURIComponent(value.replaceAll('+', ' ')));
    } catch {
      // A pair that can't be read counts for nothing.
    }
  }
  return values;
}
