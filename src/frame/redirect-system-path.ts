import { takeVoiceLink } from '@/app-state/voice-call-link';

/** Ends the browser session of a sign-in. On Android it reaches the app as a link, too. */
const SIGN_IN_RETURN = /^(?:[a-z][\w+.-]*:\/\/\/?)?\/?sso-callback\b/i;

/** The path that a link from outside opens, or null to stay where the app is. `initial` is the link that launched it. */
export function redirectSystemPath({ path, initial }: { path: string; initial: boolean }): string | null {
  if (!initial && SIGN_IN_RETURN.test(path)) return null;
  try {
    return takeVoiceLink(path, initial) ?? (initial ? '/' : null);
  } catch {
    return path;
  }
}
