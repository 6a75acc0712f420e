/*
 * Keeps one table that gives a code its HTTP status and sentence, and the error class that is
 * thrown with such a code. The type of the codes is drawn from the table's keys, so a new row is
 * at once known to the compiler and to isRefusalCode. A Refusal thrown while a route runs is
 * caught by answerCall in handler.ts and written as JSON; refuse in codes.ts stores one on a check
 * instead of throwing it.
 */
import { HttpError } from '../web/http';

/** What the sign-in service refuses, by its own codes. */
const REFUSALS = {
  form_identifier_not_found: [422, "Couldn't find your account."],
  form_identifier_exists: [422, 'That email address is taken. Please try another.'],
  form_param_nil: [422, 'This field is missing.'],
  form_param_format_invalid: [422, 'This field is not in the right form.'],
  form_password_incorrect: [422, 'Password is incorrect. Try again, or use another method.'],
  form_password_validation_failed: [422, 'The current password is incorrect.'],
  form_password_length_too_short: [422, 'Passwords must be 8 characters or more.'],
  form_password_size_in_bytes_exceeded: [422, 'Passwords must be 72 bytes or less.'],
  form_password_not_strong_enough: [422, 'The password is not strong enough.'],
  form_password_pwned: [422, 'The password has been found in an online data breach.'],
  form_password_compromised: [422, 'The password may be compromised. Reset it to sign in.'],
  form_code_incorrect: [422, 'Incorrect code.'],
  verification_missing: [400, 'No code was asked for yet.'],
  verification_expired: [400, 'This verification has expired.'],
  verification_failed: [400, 'Too many failed attempts.'],
  strategy_for_user_invalid: [422, 'This account cannot use that way to sign in.'],
  ticket_invalid_code: [400, 'The ticket is invalid.'],
  ticket_expired_code: [400, 'The ticket has expired.'],
  sign_in_token_already_used_code: [400, 'The ticket has been used.'],
  external_account_not_found: [422, 'The outside account was not found.'],
  external_account_exists: [422, 'This outside account belongs to another user.'],
  oauth_access_denied: [401, 'You did not grant access to your account.'],
  session_exists: [400, "You're already signed in."],
  session_reverification_required: [403, 'This needs a fresh check of who you are.'],
  signed_out: [401, 'You are signed out.'],
  user_locked: [403, 'This account is locked.'],
  not_allowed_access: [403, 'This account may not do that.'],
  captcha_invalid: [401, 'The device could not be verified.'],
  too_many_requests: [429, 'Too many requests. Try again in a bit.'],
  resource_not_found: [404, 'There is nothing at this address.'],
} as const satisfies Record<string, readonly [number, string]>;

/**
 * The keys stay literal types, so a misspelt code in a throw doesn't compile.
 */
export type RefusalCode = keyof typeof REFUSALS;

/**
 * For codes that arrive as plain strings, as in refuseNext. Object.hasOwn passes over inherited
 * names such as "toString", which the in operator would let through.
 */
export const isRefusalCode = (code: string): code is RefusalCode => Object.hasOwn(REFUSALS, code);

/** Thrown while a call is answered. `param` names the input that it concerns. */
export class Refusal extends HttpError {
  /**
   * Both parameters become fields of the error. param is left out where no single input is to
   * blame, as with too_many_requests in passwords.ts.
   */
  constructor(
    readonly code: RefusalCode,
    readonly param?: string,
  ) {
    // For example, too_many_requests gives 429, the status at which answerCall adds Retry-After.
    const [status, sentence] = REFUSALS[code];
    super(status, sentence);
  }
}
