/*
 * Makes and redeems signed sign-in tickets that work once. A ticket carries its own id, account
 * and expiry, so it is stored nowhere until redeemed; then its id joins `used`, which lasts as
 * long as the process.
 */
import { accountById, type Account } from './accounts';
import { newId } from './ids';
import { Refusal } from './refusal';
import { claimsOf, hasExpired, sign } from './tokens';

const DEFAULT_LIFETIME = 600;

const used = new Set<string>();

/** A ticket that signs someone in once, without their password. */
export const createTicket = (userId: string, seconds = DEFAULT_LIFETIME) => sign({ sid: newId('sit'), sub: userId, st: 'sign_in_token' }, seconds);

export function redeemTicket(ticket: string): Account {
  const claims = claimsOf(ticket);
  const account = accountById(String(claims?.sub));
  // The `st` claim keeps session tokens, signed with the same key, from passing as tickets.
  if (!account || claims?.st !== 'sign_in_token') throw new Refusal('ticket_invalid_code', 'ticket');
  if (hasExpired(claims)) throw new Refusal('ticket_expired_code', 'ticket');
  const id = String(claims.sid);
  if (used.has(id)) throw new Refusal('sign_in_token_already_used_code', 'ticket');
  used.add(id);
  return account;
}
