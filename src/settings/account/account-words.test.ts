import { expect, it, vi } from 'vitest';

import { localFile } from '@/platform/local-file';

import { deviceDetail, deviceName, type Device } from '../security/device-words';
import { displayNameOf, initialsOf, titleOf } from './person';
import { photoOf } from './pick-photo';
import { pendingPrizes } from './prizes';
import { photoName } from './profile-picture';

vi.mock('@clerk/expo', () => ({}));

const NOBODY = { firstName: null, lastName: null, fullName: null, username: null, primaryEmailAddress: null };
const MAIL = { emailAddress: 'ana@example.com' };

it.each([
  [{ firstName: 'ada' }, 'A', 'Your account'],
  [{ firstName: ' ada', lastName: 'lund', fullName: 'ada lund' }, 'AL', 'ada lund'],
  [{ fullName: '  ', username: 'zoe', primaryEmailAddress: MAIL }, 'Z', 'zoe'],
  [{ primaryEmailAddress: MAIL }, 'A', 'ana@example.com'],
  [{ firstName: '👩🏽‍🚀 Kim' }, '👩🏽‍🚀', 'Your account'],
  [{}, '', 'Your account'],
])('names %j', (fields, initials, title) => {
  const person = { ...NOBODY, ...fields };
  expect([initialsOf(person), titleOf(person)]).toEqual([initials, title]);
  expect(displayNameOf(NOBODY)).toBeNull();
});

const MINUTE = 60_000;
const DAY = 1440 * MINUTE;
const NOW = Date.UTC(2025, 5, 30, 12);

it.each([
  [-5, 'just now'],
  [MINUTE - 1, 'just now'],
  [MINUTE, '1m ago'],
  [30 * DAY - 1, '29d ago'],
  [30 * DAY, 'May 31, 2025'],
])('%i ms ago a device was used %s', (age, words) => {
  expect(deviceDetail({ lastActiveAt: new Date(NOW - age) } as Device, NOW)).toBe(words);
});

it('describes a device by what is known of it', () => {
  const latestActivity = { browserName: 'Safari', browserVersion: '17.2.1', city: 'Lisbon', isMobile: true };
  expect(deviceDetail({ latestActivity } as Device)).toBe('Safari 17 · Lisbon');
  expect([deviceName({ latestActivity } as Device), deviceName({} as Device)]).toEqual(['Phone', 'Computer']);
});

it('takes a photo of 5 MB and not a byte more, and keeps no copy of one that it refuses', () => {
  const remove = vi.spyOn(localFile, 'remove').mockReturnValue();
  const portrait = (bytes: number) => ({ uri: `blob:${bytes}`, type: null, base64: Buffer.alloc(bytes).toString('base64') });
  const limit = 5 * 1024 * 1024;
  expect([limit, limit + 1].map((bytes) => photoOf(portrait(bytes)).kind)).toEqual(['photo', 'problem']);
  expect(photoOf({ ...portrait(1), base64: null })).toMatchObject({ title: "Couldn't read that photo" });
  expect(remove.mock.calls).toEqual([[`blob:${limit + 1}`], ['blob:1']]);
});

it('keeps a photo under a name made of its address', () => expect(photoName('abc')).toBe('avatar-22ci.img'));

it.each([
  ['tolvi', ['messages', 'brenn-week', 'velmar-month']],
  ['dorrin', ['credits', 'velmar-month']],
  ['velmar_max', ['credits']],
])('on %s only prizes are shown that are of use', (plan, shown) => {
  const kinds = ['messages', 'credits', 'brenn-week', 'velmar-month', 'unheard-of'];
  const held = kinds.map((kind) => ({ id: kind, kind, status: 'ready', error: null }));
  expect(pendingPrizes([...held, { ...held[0]!, id: 'used', status: 'active' }], plan).map(({ id }) => id)).toEqual(shown);
});
