import { claimsOf } from '@/auth/token-claims';
import { number } from '@/foundation/readers';

/** A token this close to its end would run out on the way to the backend. */
const STALE_MARGIN_MS = 5000;

interface TokenRequest {
  /** The name of a token template of the sign-in service. */
  template?: string;
  /** Asks for a freshly made token in place of a cached one. */
  skipCache?: boolean;
}

/** Gives a JSON Web Token, or null when there is no session. */
export type GetToken = (request?: TokenRequest) => Promise<string | null>;

export interface TokenShare {
  /** The kit's getter for this session, with simultaneous requests for a fresh token made one. */
  share(get: GetToken, session: string | null): GetToken;
  /** Whether the last token has run out or is about to. */
  isStale(): boolean;
  /** Fetches a fresh token as the last request did. Never fails. */
  refresh(): Promise<void>;
}

/** When the token runs out, in milliseconds since the epoch. */
export function tokenExpiry(token: string): number | undefined {
  const seconds = number(claimsOf(token)?.exp);
  return seconds === undefined ? undefined : seconds * 1000;
}

export function createTokenShare(now: () => number = Date.now): TokenShare {
  const inFlight = new Map<string, Promise<string | null>>();
  let expiry: number | undefined;
  let last: { get: GetToken; session: string; template?: string } | undefined;

  const note = (token: string | null) => {
    expiry = token === null ? undefined : tokenExpiry(token);
    return token;
  };

  const fresh = (get: GetToken, session: string, template?: string) => {
    const key = `${session} ${template ?? ''}`;
    const running = inFlight.get(key);
    if (running) return running;
    const request = get(template === undefined ? { skipCache: true } : { skipCache: true, template })
      .then(note)
      .finally(() => inFlight.delete(key));
    inFlight.set(key, request);
    return request;
  };

  return {
    share: (get, session) => (request) => {
      if (!session) {
        last = undefined;
        return get(request);
      }
      last = { get, session, template: request?.template };
      return request?.skipCache ? fresh(get, session, request.template) : get(request).then(note);
    },
    isStale: () => expiry !== undefined && expiry - now() < STALE_MARGIN_MS,
    async refresh() {
      if (!last) return;
      try {
        await fresh(last.get, last.session, last.template);
      } catch {
        // The backend client asks again by itself, and reports what stays wrong.
      }
    },
  };
}

/** The app's one token share: the backend client's requests go through it, and the wake sync reads it. */
export const tokens = createTokenShare();
