import { expect, it } from 'vitest';

import { codeFence } from './code-fence';

it('is longer than any row of backticks in the code, however many there are', () => {
  expect([codeFence('a'), codeFence('a'.repeat(3), 1), codeFence('``` a `````b'), codeFence('`', 1)]).toEqual(['```', '`', '``````', '``']);
  expect(codeFence('` '.repeat(300_000))).toBe('```');
});
