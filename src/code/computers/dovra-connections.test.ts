import { expect, it } from 'vitest';

import type { Computer } from './computer';
import { connectionLine, dovraConnections } from './dovra-connections';

const DESK: Computer = { id: 'desk', name: 'Desk', platform: 'macos', linkedAt: 0, online: true, plans: [] };
const READY = { ...DESK, dovraAvailable: true, dovraRunning: true };

it.each<[Computer, string, rows: number, hint: RegExp]>([
  [{ ...READY, cloud: true }, 'Available on Desk', 0, /^Link a computer/],
  [{ ...READY, online: false }, 'Desk is offline', 0, /^Open Korvu and/],
  [{ ...READY, online: false, dovraEnabled: true }, 'Desk is offline', 1, /^Open Korvu and/],
  [{ ...READY, dovraAvailable: false }, 'Update Korvu on Desk', 0, /^Update/],
  [{ ...READY, dovraRunning: false }, 'Open Dovra Code on Desk', 0, /^Open Dovra/],
  [READY, 'Available on Desk', 1, /^Open Dovra/],
  [{ ...READY, dovraEnabled: true }, 'Connected on Desk', 1, /^Open Dovra/],
])('offers what can be switched: %o', (computer, line, rows, hint) => {
  expect(connectionLine(computer)).toBe(line);
  const { instances, ...rest } = dovraConnections([computer]);
  expect(instances).toHaveLength(rows);
  expect(rest.hint).toMatch(hint);
});
