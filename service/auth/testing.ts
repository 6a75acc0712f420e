import { createRequire } from 'node:module';
import path from 'node:path';

import type { Clerk } from '@clerk/clerk-js';

import { createAccount, type SecondFactor } from './accounts';

export const PASSWORD = 'korvu-demo-1';
export const CODE = '424242';

const KEY = 'pk_test_a29ydnUubG9jYWwk';

const require = createRequire(import.meta.url);
const kitFile = path.join(path.dirname(require.resolve('@clerk/clerk-js')), 'clerk.native.js');

/** The real kit as an installed app runs it. Each call is a phone of its own, which keeps its token in `phone`. */
export async function openKit(url: string, phone: { token?: string } = {}) {
  // The kit holds one client a process, so every phone loads it anew.
  delete require.cache[kitFile];
  const clerk = new (require(kitFile) as { Clerk: typeof Clerk }).Clerk(KEY, { proxyUrl: `${url}/auth` });
  clerk.__internal_onBeforeRequest(async (request) => {
    request.credentials = 'omit';
    request.url?.searchParams.append('_is_native', '1');
    (request.headers as Headers).set('authorization', phone.token ?? '');
  });
  clerk.__internal_onAfterResponse(async (_request, response) => {
    phone.token = response?.headers.get('authorization') ?? phone.token;
  });
  await clerk.load({ standardBrowser: false, unsafe_disableDevelopmentModeConsoleWarning: true, telemetry: false });

  let shown = clerk.user;
  clerk.addListener(({ user }) => (shown = user));

  const kit = {
    clerk,
    /** The attempts as the app gets them. */
    signIn: () => clerk.client!.signIn.__internal_future,
    signUp: () => clerk.client!.signUp.__internal_future,
    /** The user as the app's screens see them: only a change that the kit notices comes through. */
    user: () => shown!,
    async signedIn(email: string, password = PASSWORD) {
      await kit.signIn().password({ identifier: email, password });
      await kit.signIn().finalize();
      return kit;
    },
  };
  return kit;
}

export type Kit = Awaited<ReturnType<typeof openKit>>;

let made = 0;

/** An account for one test alone. */
export function someone(secondFactor?: SecondFactor) {
  const email = `someone-${(made += 1)}@example.com`;
  return { email, account: createAccount({ email, password: PASSWORD, secondFactor }) };
}

type Refused = { errors?: { code: string; meta?: { paramName?: string } }[]; code?: string };

/** What a call was refused with: the code and, where one is concerned, the input; undefined when it passed. */
export function refusal(error: unknown): string | undefined {
  if (!error) return undefined;
  const { errors, code } = error as Refused;
  const issue = errors?.[0];
  return issue ? [issue.code, issue.meta?.paramName].filter(Boolean).join(' ') : (code ?? String(error));
}

/** The same for the calls that throw. */
export const refusalOf = (call: Promise<unknown>) => call.then(() => undefined, refusal);
