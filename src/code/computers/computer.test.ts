import { expect, it } from 'vitest';

import { checkComputers, createComputerKeeper, linkedOnly, toComputers } from './computer';
import { computerLine, formatAgo } from './computer-words';

const DESK = { id: 'desk', name: 'Desk', platform: 'macos', online: true, linkedAt: 5 };
const LAPTOP = { id: 'laptop', name: '', platform: 'windows', online: false, seenAt: 0 };
const OF = { linkedAt: 0, plans: [] };

it('reads what it can of the backend’s list', () => {
  const providers = [{ id: 'a', state: 'ready', plan: '', models: [1, 2] }, { id: 'b', state: 'expired' }, null];
  const devices = [
    { ...DESK, providers, seenAt: 9, cloud: true, dovraEnabled: false, dovraRunning: 'yes' },
    { ...DESK, platform: 'android' },
    { ...DESK, name: 7 },
    { ...LAPTOP, online: 'true', providers },
  ];
  expect(toComputers({ devices })).toEqual([
    {
      ...DESK,
      cloud: true,
      dovraEnabled: false,
      plans: [{ provider: 'a', state: 'ready', models: 2, agentOnly: false }],
    },
    { ...LAPTOP, ...OF },
  ]);
  expect([toComputers(null), toComputers({ devices: 3 })]).toEqual([[], []]);
});

it('takes a kept list whole or not at all', () => {
  expect(checkComputers([{ ...DESK, plans: [1], dovraEnabled: true }, LAPTOP])).toEqual([
    { ...DESK, plans: [] },
    { ...LAPTOP, ...OF },
  ]);
  expect(checkComputers([DESK, { ...LAPTOP, online: undefined }])).toBeUndefined();
  expect([checkComputers([]), checkComputers({})]).toEqual([[], undefined]);
});

it('gives the same list while nothing in it changes', () => {
  const keep = createComputerKeeper();
  const list = keep(toComputers({ devices: [DESK] }));
  expect(keep(toComputers({ devices: [DESK] }))).toBe(list);
  expect(linkedOnly(list)).toBe(list);
  expect(keep(toComputers({ devices: [LAPTOP] }))).not.toBe(list);
});

it.each([
  [-5, 'just now'],
  [59_999, 'just now'],
  [119_999, '1 minute ago'],
  [7_200_000, '2 hours ago'],
  [2_591_999_999, '29 days ago'],
  [2_592_000_000, 'on Jan 1, 2026'],
])('calls an age of %d ms "%s"', (age, words) => {
  const past = new Date(2026, 0, 1, 12).getTime();
  expect(formatAgo(past, past + age)).toBe(words);
});

it('tells a computer that was seen from one that never was', () => {
  const [desk, laptop] = toComputers({ devices: [DESK, LAPTOP] });
  expect([computerLine(desk!), computerLine(laptop!, 60_000), computerLine({ ...laptop!, seenAt: undefined })]).toEqual(
    ['macOS · Online', 'Windows · Last seen 1 minute ago', 'Windows · Never connected'],
  );
});
