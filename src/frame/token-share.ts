import { isRefusal } from '@/auth/is-refusal';
import { claimsOf } from '@/auth/token-claims';
import { number } from '@/foundation/readers';

/** A token this close to its end would run out on the way to the backend. */
const STALE_MARGIN_MS = 5000;
/** The kit has tried several times by itself before it fails. */
const RETRY_MS = 3000;
/** A request that runs for longer may have met an outage: whoever wants a token now asks anew. */
const HANGING_MS = 1000;
/** A connection that has died without a word holds a request for ever: after this time another one goes beside it. */
const DEAD_MS = 15_000;

interface TokenRequest {
  /** The name of a token template of the sign-in service. */
  template?: string;
  /** Asks for a freshly made token in place of a cached one. */
  skipCache?: boolean;
}

/** Gives a JSON Web Token, or null when there is no session. */
export type GetToken = (request?: TokenRequest) => Promise<string | null>;

export interface TokenShare {
  /** The kit's getter for this session: it waits for the network, and simultaneous requests for a fresh token are one. */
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
  const inFlight = new Map<string, { since: number; token: Promise<string | null> }>();
  const waiting = new Set<{ key: string; take(token: string): void }>();
  let expiry: number | undefined;
  /** What the backend client was given last. */
  let given: string | null = null;
  let last: { get: GetToken; session: string; template?: string } | undefined;

  /**
   * The backend client takes a failed token request for a sign-out and never asks again: some minutes without a network
   * would leave the app signed out until its next start. So only a refusal of the sign-in service counts as a failure.
   * Whichever fresh token comes first ends the waiting of all: a request that began before an outage can hang for long.
   * Nor does the client renew its session ever again once a fresh token is the one that it has: a service that repeats
   * itself is asked again, more and more seldom, but before that token runs out.
   */
  const outlastingOutages = (key: string, get: GetToken, request?: TokenRequest) =>
    new Promise<string | null>((resolve, reject) => {
      let pause: ReturnType<typeof setTimeout> | undefined;
      let patience = RETRY_MS;
      const end = () => {
        waiting.delete(waiter);
        clearTimeout(pause);
      };
      const waiter = {
        key,
        take(token: string) {
          end();
          resolve(token);
        },
      };
      const askIn = (ms: number, anew = request) => {
        clearTimeout(pause);
        pause = setTimeout(() => void ask(anew), ms);
      };
      const ask = async (asked = request) => {
        // The kit would let one that may be cached join the request that hangs.
        askIn(DEAD_MS, { ...request, skipCache: true });
        try {
          const token = await get(asked);
          expiry = token === null ? undefined : tokenExpiry(token);
          if (token !== null && token === given && request?.skipCache) {
            if (!waiting.has(waiter)) return;
            const rest = (expiry ?? 0) - now();
            askIn(Math.min(patience, Math.max(RETRY_MS, rest / 2)));
            patience *= 2;
            return;
          }
          given = token;
          end();
          resolve(token);
          if (token === null || !asked?.skipCache) return;
          for (const other of [...waiting]) if (other.key === key) other.take(token);
        } catch (error) {
          if (isRefusal(error)) {
            end();
            reject(error as Error);
          } else if (waiting.has(waiter)) askIn(RETRY_MS);
        }
      };
      waiting.add(waiter);
      void ask();
    });

  const fresh = (get: GetToken, session: string, template?: string) => {
    const key = keyOf(session, template);
    const running = inFlight.get(key);
    if (running && now() - running.since < HANGING_MS) return running.token;
    const token = outlastingOutages(key, get, template === undefined ? { skipCache: true } : { skipCache: true, template });
    const entry = { since: now(), token };
    inFlight.set(key, entry);
    const end = () => void (inFlight.get(key) === entry && inFlight.delete(key));
    token.then(end, end);
    return token;
  };

  return {
    share: (get, session) => (request) => {
      if (!session) {
        last = undefined;
        return get(request);
      }
      last = { get, session, template: request?.template };
      if (request?.skipCache) return fresh(get, session, request.template);
      return outlastingOutages(keyOf(session, request?.template), get, request);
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

const keyOf = (session: string, template = '') => `${session} ${template}`;

/** The app's one token share: the backend client's requests go through it, and the wake sync reads it. */
export const tokens = createTokenShare();
