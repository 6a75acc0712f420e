import { ClerkOfflineError, ClerkRuntimeError } from '@clerk/shared/error';
import { describe, expect, it } from 'vitest';

import { isReverificationCancelled, readClerkError, UNREACHABLE } from './error-words';
import { serviceError } from './fake-attempts';

describe('readClerkError', () => {
  it.each([
    [
      'a known code',
      serviceError('form_identifier_not_found', 'identifier'),
      'No account found with this email.',
      'identifier',
    ],
    [
      'a malformed address',
      serviceError('form_param_format_invalid', 'email_address'),
      'Enter a valid email address.',
      'identifier',
    ],
    ['another malformed input', serviceError('form_param_format_invalid', 'password'), 'Fallback.', 'password'],
    ['an unknown code', serviceError('brand_new_code'), 'Fallback.', undefined],
    ['an unknown code of a known input', serviceError('brand_new_code', 'new_password'), 'Fallback.', 'password'],
    [
      'an error of the kit itself',
      new ClerkRuntimeError('No answer', { code: 'network_error' }),
      UNREACHABLE,
      undefined,
    ],
    ['a phone without a connection', new ClerkOfflineError('Offline'), UNREACHABLE, undefined],
    ['a failed request', new TypeError('Network request failed'), UNREACHABLE, undefined],
    ['a request that took too long', new Error('The request timed out.'), UNREACHABLE, undefined],
    ['any other exception', new Error('undefined is not a function'), 'Fallback.', undefined],
    ['no object', 'Network request failed', 'Fallback.', undefined],
    ['nothing', undefined, 'Fallback.', undefined],
  ])('reads %s', (_, error, message, field) => {
    expect(readClerkError(error, 'Fallback.')).toMatchObject({ message });
    expect(readClerkError(error, 'Fallback.').field).toBe(field);
  });

  it("prefers the step's own words, and takes the input from the service when they name none", () => {
    const overrides = { not_allowed_access: { message: 'Not from here.' } };
    expect(readClerkError(serviceError('not_allowed_access', 'email_address'), 'Fallback.', overrides)).toEqual({
      code: 'not_allowed_access',
      message: 'Not from here.',
      field: 'identifier',
    });
  });
});

it('tells a cancelled identity check from a failure', () => {
  expect(isReverificationCancelled(new ClerkRuntimeError('Cancelled', { code: 'reverification_cancelled' }))).toBe(
    true,
  );
  expect(isReverificationCancelled(serviceError('form_code_incorrect'))).toBe(false);
});
