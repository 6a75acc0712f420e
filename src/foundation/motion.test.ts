import bezier from 'bezier-easing';
import { expect, it } from 'vitest';

import { ease } from './motion';

it('eases along its curve', () => {
  const curve = bezier(0.22, 0.8, 0.24, 1);
  const eased = ease.factory();
  for (const part of [0, 0.1, 0.25, 0.5, 0.9, 1]) expect(eased(part)).toBeCloseTo(curve(part), 3);
});
