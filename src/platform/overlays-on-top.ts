import { korvuVoice } from './korvu-voice';

/** Keeps what lies over every screen above sheets and dialogs, too, until the returned function is called. */
export function keepOverlaysOnTop(): () => void {
  korvuVoice()?.keepOverlaysOnTop?.(true);
  return () => korvuVoice()?.keepOverlaysOnTop?.(false);
}
