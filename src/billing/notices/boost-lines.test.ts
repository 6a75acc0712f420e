/*
 * Checks a boost's title, its "until" line and its remaining share with fixed times.
 */
import { expect, it } from 'vitest';

import { boostRemainingShare, boostTitle, boostUntilLine } from './boost-lines';

const DAY = 86_400_000;
const END = new Date(2026, 2, 14, 17).getTime();

it('tells a near end by the weekday and a far one by the date', () => {
  // One millisecond short of six days still gives the weekday; exactly six give the date. The
  // patterns accept any white space before "PM", as locale data differ in it.
  expect(boostUntilLine(END, END - 6 * DAY + 1)).toMatch(/^Until Sat,? 5:00\sPM$/);
  expect(boostUntilLine(END, END - 6 * DAY)).toMatch(/^Until Mar 14, 5:00\sPM$/);
  expect(boostUntilLine(null, END)).toBeNull();
});

it('has a title, and a share only of what begins and ends', () => {
  expect(boostTitle({ headline: ' ', boost: 1.5 })).toBe('Limits are boosted 1.5× ✨');
  expect(boostRemainingShare({ startsAt: 0, endsAt: 10 }, 4)).toBe(0.4);
  expect(boostRemainingShare({ startsAt: null, endsAt: 10 }, 4)).toBeNull();
  expect(boostRemainingShare({ startsAt: 10, endsAt: 10 }, 4)).toBeNull();
});
