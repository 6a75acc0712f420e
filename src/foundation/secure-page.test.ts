import { expect, it } from 'vitest';

import { isSecurePage } from './secure-page';

it.each([
  ['https://pay.example/1', true],
  ['HTTPS://pay.example', true],
  ['http://pay.example', false],
  ['https:// pay.example', false],
  ['https:///etc', false],
  ['javascript:alert(1)//https://pay.example', false],
  ['', false],
])('shows %j as a page: %s', (url, isShown) => expect(isSecurePage(url)).toBe(isShown));
