import { expect, it } from 'vitest';

import { challengeFrom, challengeHref } from './paths';

it('carries a challenge through the route of the second factor', () => {
  const sent = { factor: 'phone_code', destination: '+1 •• 42' } as const;
  expect(challengeHref(sent)).toEqual({ pathname: '/two-step', params: sent });
  expect(challengeFrom(sent)).toEqual(sent);
  expect(challengeHref({ factor: 'totp', destination: '' })).toEqual({
    pathname: '/two-step',
    params: { factor: 'totp' },
  });
});

it.each([
  [{ factor: ['totp', 'email_code'] }, { factor: 'totp', destination: null }],
  [{ factor: 'backup_code' }, null],
  [{}, null],
])('reads %j from a link as %j', (params, challenge) => {
  expect(challengeFrom(params)).toEqual(challenge);
});
