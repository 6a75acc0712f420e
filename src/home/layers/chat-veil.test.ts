/*
 * Checks how veilOf turns the drawer's position and the hold into blur and dimming.
 */
import { expect, it, vi } from 'vitest';

import { veilOf } from './chat-veil';

// At 0.96 only 0.04 is covered: 0.04 * 12 rounds to step 0, while the dimming stays unstepped at
// 0.014.
it.each([
  ['halfway out', 0.5, 0, { blur: 30, dim: 0.175 }],
  ['hardly out', 0.96, 0, { blur: 0, dim: 0.014 }],
  ['away while an opened thread gets ready', 1, 1, { blur: 60, dim: 0.35 }],
])('the chat with the thread list %s', (_, progress, hold, { blur, dim }) => {
  const veil = veilOf(progress, hold);
  expect(veil.blur).toBe(blur);
  expect(veil.dim).toBeCloseTo(dim);
});

// VEILED is worked out on import, so the mock needs a fresh module.
it('hides the words of a covered chat on phones that blur nothing', async () => {
  vi.resetModules();
  vi.doMock('@/platform/blur-veil', () => ({ BlurVeil: () => null, VEIL_BLURS: false }));
  const plain = await import('./chat-veil');
  expect(plain.veilOf(0, 0).dim).toBe(1);
  expect(plain.veilOf(1, 0).dim).toBe(0);
});
