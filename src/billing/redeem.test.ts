/*
 * Pins down the redeeming rules in tables: reading a code from a path, holding it for later,
 * choosing the sheet's view, and wording titles and money. The view and title cases start from one
 * shared preview and result and override only what each is about. Dates are built in local time,
 * as the code under test compares local years.
 */
import { expect, it, vi } from 'vitest';

import { holdPendingCode, redeemCodeFromPath, takePendingCode } from './held-redeem-code';
import { formatUsd, formatUsdFine } from './money';
import { redeemedTitle, redeemView, type GrantPreview, type GrantResult, type RedeemPhase } from './redeem-view';

// An encoded slash belongs to the code, so "%20abc%2F1%20" decodes and trims to "abc/1", while a
// bare slash makes a second segment and gives null. "%E0%A4%A" is a broken escape, which must give
// null and not throw.
it.each([
  ['/redeem/ABC-123/', 'ABC-123'],
  ['/redeem/%20abc%2F1%20', 'abc/1'],
  ['/redeem/', null],
  ['/redeem/%20', null],
  ['/redeem/a/b', null],
  ['/redeem/%E0%A4%A', null],
  ['/settings', null],
])('reads the code of %s', (path, code) => expect(redeemCodeFromPath(path)).toBe(code));

it('holds the last code for an hour and gives it once', () => {
  vi.useFakeTimers();
  holdPendingCode('FIRST');
  vi.advanceTimersByTime(40 * 60_000);
  holdPendingCode('LAST');
  // By now 99 minutes have passed since FIRST but 59 since LAST, so the hour has to count from the
  // latest hold.
  vi.advanceTimersByTime(59 * 60_000);
  // The calls run from left to right: the first takes the code, the second shows that taking it
  // cleared it.
  expect([takePendingCode(), takePendingCode()]).toEqual(['LAST', null]);
  holdPendingCode('LATE');
  vi.advanceTimersByTime(61 * 60_000);
  expect(takePendingCode()).toBeNull();
  // Gives the real clock back to the tests that follow.
  vi.useRealTimers();
});

/**
 * Months count from zero, so this is June 1, 2025.
 */
const OPENED = new Date(2025, 5, 1).getTime();
const PREVIEW: GrantPreview = { status: 'ok', code: 'ABC', summary: 'Brenn for a month', redeemedByYou: false };
/**
 * A plan without an end and without extra usage, so a case that sets only `kind` keeps an amount
 * of 0.
 */
const RESULT: GrantResult = { status: 'granted', kind: 'plan', planName: 'Brenn', until: null, extraUsageAmount: 0 };
const IDLE: RedeemPhase = { kind: 'idle' };
const REDEEMING: RedeemPhase = { kind: 'redeeming' };
const done = (result: Partial<GrantResult>): RedeemPhase => ({ kind: 'done', result: { ...RESULT, ...result } });

// Many cases are about which rule wins. "used_up" with `redeemedByYou` stays a busy offer during
// redeeming, since the phase is looked at before the preview's flags. "expired" with
// `redeemedByYou` says that the person has it already, since that flag comes before the status. A
// status that isn't known still gets the title, with null for the reason.
it.each<[string, string, GrantPreview | Error | undefined, RedeemPhase, object]>([
  ['no code', '', undefined, IDLE, { kind: 'unavailable', title: 'Code not found' }],
  ['no answer yet', 'ABC', undefined, IDLE, { kind: 'checking', code: 'ABC' }],
  ['a failed check', 'ABC', new Error('offline'), IDLE, { kind: 'unavailable', title: 'Couldn’t check this code' }],
  [
    'a code used up by this very redeeming',
    'ABC',
    { ...PREVIEW, status: 'used_up', redeemedByYou: true },
    REDEEMING,
    { kind: 'offer', busy: true },
  ],
  [
    'a code redeemed before',
    'ABC',
    { ...PREVIEW, status: 'expired', redeemedByYou: true },
    IDLE,
    { kind: 'done', title: 'You already have this' },
  ],
  [
    'an expired code',
    'ABC',
    { ...PREVIEW, status: 'expired' },
    IDLE,
    { kind: 'unavailable', detail: 'This code has expired.' },
  ],
  [
    'an unknown status',
    'ABC',
    { ...PREVIEW, status: 'paused' },
    IDLE,
    { kind: 'unavailable', title: 'Can’t redeem this code', detail: null },
  ],
  [
    'a failed redeeming',
    'ABC',
    PREVIEW,
    { kind: 'failed', error: new Error('offline') },
    { kind: 'failed', code: 'ABC' },
  ],
  [
    'extra usage',
    'ABC',
    PREVIEW,
    done({ kind: 'extra_usage', extraUsageAmount: 25 }),
    { title: 'Extra usage added', detail: '$25.00 of extra usage is on your account.' },
  ],
  ['no extra usage', 'ABC', PREVIEW, done({ kind: 'extra_usage' }), { title: 'Extra usage added', detail: null }],
])('shows %s', (_, code, preview, phase, view) => {
  // Matches only the fields that a case lists, so a case can leave out the rest of the view.
  expect(redeemView(code, preview, phase, OPENED)).toMatchObject(view);
});

// Month 11 is December of the year the sheet was opened, so the year is left out; January 2026 is
// another year and gets it. In the last case "already" wins over the kind of grant.
it.each<[Partial<GrantResult>, string]>([
  [{ until: new Date(2025, 11, 5).getTime() }, 'Brenn is yours until Dec 5'],
  [{ until: new Date(2026, 0, 5).getTime() }, 'Brenn is yours until Jan 5, 2026'],
  [{ planName: null }, 'Your plan is yours forever'],
  [{ status: 'already', kind: 'extra_usage' }, 'You already have this'],
])('says of %o: %s', (result, title) => {
  expect(redeemedTitle({ ...RESULT, ...result }, OPENED)).toBe(title);
});

// `formatUsd` rounds to cents, so 0.125 becomes $0.13, and NaN reads as zero. `formatUsdFine` goes
// to four decimals but keeps at least two, writes amounts too small for that as "<$0.0001", and
// shows a negative one as $0.00.
it.each([
  [formatUsd, 1234567.891, '$1,234,567.89'],
  [formatUsd, 0.125, '$0.13'],
  [formatUsd, -0.004, '-$0.00'],
  [formatUsd, Number.NaN, '$0.00'],
  [formatUsdFine, 1234.56789, '$1,234.5679'],
  [formatUsdFine, 2, '$2.00'],
  [formatUsdFine, 0.00005, '<$0.0001'],
  [formatUsdFine, -5, '$0.00'],
])('writes money: %o of %d', (format, amount, text) => expect(format(amount)).toBe(text));
