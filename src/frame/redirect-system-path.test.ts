import { expect, it, vi } from 'vitest';

import { redirectSystemPath } from './redirect-system-path';

const voice = vi.hoisted(() => ({ takeLink: vi.fn<() => boolean>(() => false) }));
vi.mock('@/platform/korvu-voice', () => ({ takeVoiceLinkOnce: voice.takeLink }));

it.each([
  ['korvu://redeem/ABC-12', true, 'korvu://redeem/ABC-12'],
  ['korvu://voice?thread=a', true, '/'],
  ['korvu://voice?thread=a', false, null],
  ['korvu://sso-callback?rotating_token_nonce=a', false, null],
  ['korvu://sso-callback', true, 'korvu://sso-callback'],
])('opens for %s (at launch: %s) %s', (path, initial, opened) => {
  expect(redirectSystemPath({ path, initial })).toBe(opened);
});

it('lets a link through that cannot be taken up', () => {
  voice.takeLink.mockImplementationOnce(() => {
    throw new Error('The module is gone.');
  });
  expect(redirectSystemPath({ path: '/voice', initial: true })).toBe('/voice');
});
