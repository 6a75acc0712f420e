import { HttpError } from '../web/http';
import { accountById, primaryEmail } from './accounts';
import { field, type Call } from './call';
import { liveSessions } from './clients';
import { isRefusalCode, Refusal, type RefusalCode } from './refusal';

const planned = new Map<string, RefusalCode>();

/** Refuses the next step of this person's that signs in or up, or changes their account, for tests and for looking at the words. */
export function refuseNext(email: string, code: string): void {
  if (!isRefusalCode(code)) throw new HttpError(400, `The sign-in service knows no refusal ${code}.`);
  planned.set(email.toLowerCase(), code);
}

const STEPS = /^\/(me|client\/sign_(ins|ups)|client\/sessions\/[^/]+\/verify)\b/;

export function throwPlanned(call: Call): void {
  if (planned.size === 0 || call.method === 'GET' || !STEPS.test(call.path)) return;
  const email = emailOf(call).toLowerCase();
  const code = planned.get(email);
  if (!code) return;
  planned.delete(email);
  throw new Refusal(code);
}

/** Whose step this is: the person who is signed in, the one typed in, or the one whose attempt it goes on with. */
function emailOf(call: Call): string {
  const { client } = call;
  const signedIn = client && liveSessions(client)[0];
  if (signedIn) return primaryEmail(signedIn.account);
  const [, , , attempt] = call.path.split('/');
  const begun = client?.signIn?.id === attempt ? accountById(client?.signIn?.userId ?? '') : undefined;
  return field(call, 'identifier') || field(call, 'email_address') || (begun ? primaryEmail(begun) : (client?.signUp?.email ?? ''));
}
