/*
 * Expects isolating marks around Hebrew and Persian dates, none around an English one.
 */
import { expect, it } from 'vitest';

import { isolated } from './isolated';

it('keeps together what runs the other way, and leaves the rest', () => {
  expect(['5 במרץ', '۵ اسفند', 'Mar 5'].map(isolated)).toEqual(['\u20685 במרץ\u2069', '\u2068۵ اسفند\u2069', 'Mar 5']);
});
