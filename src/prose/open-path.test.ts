/*
 * Checks what is held back at the end of a growing text: an open path, link or picture goes, while
 * whole links, code and ordinary words stay.
 */
import { expect, test } from 'vitest';

import { withoutOpenPath } from './open-path';

// A blank after a path ends it, but a closing backtick does not. The long bracket stays because
// its 44 characters exceed the 40 allowed for a link's words.
test.each([
  ['see /Users/ana/hik', 'see '],
  ['see `/Users/ana', 'see '],
  ['see "C:\\Users', 'see '],
  ['see /Users/ana/plan.md ', 'see /Users/ana/plan.md '],
  ['one and/or', 'one and/or'],
  ['see `/Users/ana/plan.md`', 'see '],
  ['保存到 /Users/me/rep', '保存到 '],
  ['保存到 /Users/me/报告', '保存到 '],
  ['保存到 /Users/me/report.pdf。你可以', '保存到 /Users/me/report.pdf。你可以'],
  ['已写入 /data/raw目录下的所有文件都已经按照日期排序', '已写入 /data/raw目录下的所有文件都已经按照日期排序'],
  ['The list is [1, 2, 3]', 'The list is [1, 2, 3]'],
  ['see [the pl', 'see '],
  ['see [the plan](/Users/ana/my pl', 'see '],
  ['see [the plan](/Users/ana/plan.md)', 'see [the plan](/Users/ana/plan.md)'],
  ['see [the plan](https://exa', 'see '],
  ['see [![a badge', 'see ['],
  ['as [the whole sentence in these brackets goes on', 'as [the whole sentence in these brackets goes on'],
  ['```js\nlist[0', '```js\nlist[0'],
  ['- [ ] task', '- [ ] task'],
  ['', ''],
])('%j is shown as %j', (text, shown) => {
  expect(withoutOpenPath(text)).toBe(shown);
});
