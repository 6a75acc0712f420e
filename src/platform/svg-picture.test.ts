import { expect, test } from 'vitest';

import { svgPicture } from './svg-picture.web';

test.each([
  ['lies on white paper and keeps its references', '<?xml version="1.0"?><svg width="30" height="20"><text>A &amp; B &deg;</text></svg>', /viewBox="0 0 30 20".*background: white.*A &amp; B °/],
  ['has no paper when it is made for a dark ground as well', '<svg><style>@media (prefers-color-scheme: dark) { }</style></svg>', /^(?!.*background)/],
])('a drawing %s', (_, text, expected) => {
  const [kind, content = ''] = svgPicture!(text)!.split(',');
  expect(kind).toBe('data:image/svg+xml;charset=utf-8');
  expect(decodeURIComponent(content)).toMatch(expected);
});

test('a text without a drawing gives no picture', () => expect(svgPicture!('<p>None</p>')).toBeNull());
