import { record } from '@/foundation/readers';

/** The input that a failure concerns. */
export type Field = 'identifier' | 'password' | 'code';

interface Words {
  message: string;
  field?: Field;
}

/** Words that one step has for certain error codes, in place of the shared ones. */
export type Overrides = Readonly<Record<string, Words>>;

export const UNREACHABLE = "Couldn't connect. Check your connection and try again.";

/** By the sign-in service's error codes. */
const WORDS: Overrides = {
  form_identifier_not_found: { message: 'No account found with this email.', field: 'identifier' },
  form_identifier_exists: { message: 'An account with this email already exists.', field: 'identifier' },
  form_password_incorrect: { message: 'Incorrect password.', field: 'password' },
  form_password_validation_failed: { message: 'Incorrect password.', field: 'password' },
  form_password_length_too_short: { message: 'This password is too short. Choose a longer one.', field: 'password' },
  form_password_size_in_bytes_exceeded: { message: 'That password is too long.', field: 'password' },
  form_password_not_strong_enough: { message: 'Choose a stronger password.', field: 'password' },
  form_password_pwned: {
    message: 'This password has appeared in a data breach. Choose a different one.',
    field: 'password',
  },
  form_password_compromised: {
    message: "This password can't be used anymore. Reset it to sign in.",
    field: 'password',
  },
  form_code_incorrect: { message: 'Incorrect code.', field: 'code' },
  verification_expired: { message: 'This code has expired. Request a new one.', field: 'code' },
  verification_failed: { message: 'Too many incorrect codes. Request a new one.', field: 'code' },
  user_locked: { message: 'This account is locked after too many attempts. Try again later.' },
  too_many_requests: { message: 'Too many attempts. Try again in a few minutes.' },
  not_allowed_access: { message: "This email can't be used with Korvu." },
  captcha_invalid: { message: "Couldn't verify this device. Try again." },
  network_error: { message: UNREACHABLE },
  clerk_offline: { message: UNREACHABLE },
};

export const BACKUP_CODE_WORDS: Overrides = {
  form_code_incorrect: { message: 'Incorrect backup code.', field: 'code' },
  strategy_for_user_invalid: { message: 'This account has no backup codes.', field: 'code' },
};

/** By the names that the service gives its parameters. */
const FIELDS: Readonly<Record<string, Field>> = {
  identifier: 'identifier',
  email_address: 'identifier',
  password: 'password',
  new_password: 'password',
  code: 'code',
};

const INVALID_FORMAT = new Set(['form_param_format_invalid', 'form_param_value_invalid']);

const LOST_CONNECTION = /network request failed|fetch failed|network error|offline|timed? ?out/i;

interface Issue {
  code?: string;
  /** The service's name of the parameter that was refused. */
  param?: string;
  message?: string;
}

/** The service's errors carry a list of issues, of which the first counts; any other error speaks for itself. */
function issueOf(error: unknown): Issue {
  const fields = record(error);
  const first = Array.isArray(fields?.errors) ? record(fields.errors[0]) : null;
  if (first) return { code: words(first.code), param: words(record(first.meta)?.paramName) };
  return { code: words(fields?.code), message: words(fields?.message) };
}

const words = (value: unknown) => (typeof value === 'string' && value.trim() ? value : undefined);

/** Any error of the sign-in kit as one sentence, and the input that it concerns, if any. */
export function readClerkError(error: unknown, fallback: string, overrides?: Overrides): Words & { code?: string } {
  const { code, param, message } = issueOf(error);
  const known = code ? (overrides?.[code] ?? WORDS[code]) : undefined;
  const field = known?.field ?? (param ? FIELDS[param] : undefined);

  if (code && INVALID_FORMAT.has(code) && field === 'identifier') {
    return { code, message: 'Enter a valid email address.', field };
  }
  if (!known && message && LOST_CONNECTION.test(message)) return { code, message: UNREACHABLE };
  return { code, message: known?.message ?? fallback, field };
}

export const describeClerkError = (error: unknown, fallback: string, overrides?: Overrides) =>
  readClerkError(error, fallback, overrides).message;

/** Whether the connection was lost, which leaves open what the service has done. */
export const isUnanswered = (error: unknown) => readClerkError(error, '').message === UNREACHABLE;

export const clerkErrorCode = (error: unknown) => issueOf(error).code;

/** Whether the person closed an identity check, which is no failure to speak of. */
export const isReverificationCancelled = (error: unknown) => clerkErrorCode(error) === 'reverification_cancelled';
