import { requireOptionalNativeModule } from 'expo';

/** The app's own native module for voice calls. A build may lack it, and an older one may lack some of its functions. */
interface KorvuVoice {
  /** True once for a voice link that the system itself has handed to the app. */
  takeVoiceLink(): boolean;
  /** Whether the call's Live Activity carries the pictures of the orb. */
  hasActivityOrbs(): boolean;
  /** Keeps the app's overlays above its sheets and dialogs, or stops doing so. */
  keepOverlaysOnTop(keep: boolean): void;
  /** Sends the call's sound to the speaker. */
  useSpeaker(): void;
}

export const korvuVoice = () => requireOptionalNativeModule<Partial<KorvuVoice>>('KorvuVoice');

export const takeVoiceLinkOnce = () => korvuVoice()?.takeVoiceLink?.() ?? false;

export const hasActivityOrbs = () => korvuVoice()?.hasActivityOrbs?.() ?? false;
