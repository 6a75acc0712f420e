import { expect, it } from 'vitest';

import { launchEase } from './launch';

it('eases from exactly 0 to exactly 1, quick at first and long in settling', () => {
  expect(launchEase(0)).toBe(0);
  expect(launchEase(1)).toBe(1);
  expect([0.1, 0.25, 0.5, 0.75].map((t) => launchEase(t).toFixed(3))).toEqual(['0.158', '0.529', '0.872', '0.975']);
});
