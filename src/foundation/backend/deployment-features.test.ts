import { afterEach, expect, it } from 'vitest';

import { forgetKeptValues, keepValue } from '../kept-values';
import { deploymentLinksComputers } from './deployment-features';

afterEach(forgetKeptValues);

it('knows from the last run whether computers can be linked', () => {
  expect(deploymentLinksComputers()).toBe(false);
  keepValue('features', '*', { devices: true });
  expect(deploymentLinksComputers()).toBe(true);
});
