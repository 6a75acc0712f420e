import { takeVoiceLink } from '@/app-state/voice-call-link';

/** The path that a link from outside opens, or null to stay where the app is. `initial` is the link that launched it. */
export function redirectSystemPath({ path, initial }: { path: string; initial: boolean }): string | null {
  try {
    return takeVoiceLink(path, initial) ?? (initial ? '/' : null);
  } catch {
    return path;
  }
}
