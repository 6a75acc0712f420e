import { expect, it } from 'vitest';

import { digitsIn } from './latin-digits';

it.each([
  ['123 456', '123456'],
  ['12-34', '1234'],
  ['1234567', '123456'],
  // What the number pads of phones in other languages give.
  ['١٢٣٤٥٦', '123456'],
  ['۰۹۸ ۷۶۵', '098765'],
  ['०१२३४५', '012345'],
])('takes the code %s', (typed, code) => expect(digitsIn(typed, 6)).toBe(code));
