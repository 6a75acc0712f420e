import { expect, it, vi } from 'vitest';

import type * as phone from './alert';

const device = vi.hoisted(() => ({ OS: 'ios', alert: vi.fn() }));
vi.mock('react-native', () => ({ Platform: device, Alert: device }));

it.each([
  ['ios', true, ['Preview', 'Copy path', 'Cancel']],
  ['ios', false, ['Preview', 'Copy path']],
  ['android', true, ['Preview', 'Copy path']],
])('can be left without an answer on %s (cancelable: %s)', async (OS, cancelable, shown) => {
  device.OS = OS;
  // Without its ending, the browser's file would be found.
  const file = './alert.ts';
  const { showAlert } = (await import(/* @vite-ignore */ file)) as typeof phone;
  showAlert('notes.md', '/notes.md', [{ text: 'Preview' }, { text: 'Copy path' }], { cancelable });
  const [, , buttons] = device.alert.mock.lastCall!;
  expect(buttons.map(({ text }: { text: string }) => text)).toEqual(shown);
});
