/*
 * Checks how files are found in replies and turned into links, from whole sentences down to the
 * helpers for paths, labels and the text behind a chip. Sentences are compared in a readable form
 * in which `read` puts each link's file back in place of its anchor. The last test compares a
 * growing text with the same text read afresh, because `fileMentions` remembers the complete lines
 * of its latest call.
 */
import * as fc from 'fast-check';
import { expect, it, test } from 'vitest';

import { afterFileTag, chipLabel, fileMentions, localFile, pathKey } from './file-mentions';

/** The text as it reads with chips, each as its path and line in brackets. */
function read(text: string) {
  const { markdown, files } = fileMentions(text);
  // The label pattern steps over escaped characters, so an escaped bracket in a file name does not
  // end it. A link whose anchor has no file stays as it is and shows up in the comparison.
  return markdown.replace(/\[(?:[^\]\\]|\\.)*\]\((#korvu-local-\d+)\)/g, (link, anchor: string) => {
    const file = files.get(anchor);
    return file ? `[${file.path}${file.line === undefined ? '' : ` ${file.line}`}]` : link;
  });
}

// Many rows come in pairs of what is taken and what is left: `/usr/bin` has a second slash and
// counts as a file, while `/etc` and `/help` have neither that nor an extension. In a link the
// target is enough, without this test.
test.each([
  // Bare paths
  ['See /Users/ana/app/src/main.go:42.', 'See [/Users/ana/app/src/main.go 42].'],
  ['(/a/b.ts) "/c/d.ts"', '([/a/b.ts]) "[/c/d.ts]"'],
  ['/Users/ana/My Documents/report final.pdf', '[/Users/ana/My Documents/report final.pdf]'],
  ['in /My Docs/a.tar.gz now', 'in [/My Docs/a.tar.gz] now'],
  ['/a/b c /d.txt', '[/a/b] c [/d.txt]'],
  ['C:\\Program Files (x86)\\App\\x.exe', '[C:\\Program Files (x86)\\App\\x.exe]'],
  ['Copy /data/raw to src/app.go', 'Copy [/data/raw] to src/app.go'],
  ['The endpoint /api/users returns version 2.0', 'The endpoint [/api/users] returns version 2.0'],
  ['Use /help or read README.md first', 'Use /help or read README.md first'],
  ['| /data/raw | sums.csv | 12 |', '| [/data/raw] | sums.csv | 12 |'],
  ['and/or ~/notes.txt //server/share/a.txt', 'and/or ~/notes.txt //server/share/a.txt'],
  // Sentences whose script sets no blanks around a path, or has no capitals
  ['保存到 /Users/me/report.pdf。你可以打开它。', '保存到 [/Users/me/report.pdf]。你可以打开它。'],
  ['路径：/Users/me/a.ts:12，（/b/c.md）', '路径：[/Users/me/a.ts 12]，（[/b/c.md]）'],
  ['/Users/me/report.pdf에 저장했습니다. 열기.md', '[/Users/me/report.pdf]에 저장했습니다. 열기.md'],
  ['احفظ /data/a.pdf، ثم افتح /data/raw في الملف b.txt', 'احفظ [/data/a.pdf]، ثم افتح [/data/raw] في الملف b.txt'],
  ['把 /data/raw 复制到report.pdf', '把 [/data/raw] 复制到report.pdf'],
  ['在 /data/raw目录下', '在 [/data/raw]目录下'],
  ['见 /Users/佐々木/2024年度报告（终稿）.pdf', '见 [/Users/佐々木/2024年度报告（终稿）.pdf]'],
  // Links and pictures
  ['[the config](/etc/nginx/nginx.conf) ![a](</tmp/a b.png>)', '[/etc/nginx/nginx.conf] [/tmp/a b.png]'],
  ['[a](https://x.com/a.ts) [b](src/app.go)', '[a](https://x.com/a.ts) [b](src/app.go)'],
  // Code
  ['`/usr/bin` `/etc` `` /a/b.rs#L12-L20 ``', '[/usr/bin] `/etc` [/a/b.rs 12]'],
  ['```\n/a/b.ts\n~~~\n```\n/c/d.ts', '```\n/a/b.ts\n~~~\n```\n[/c/d.ts]'],
  ['~~~~\n~~~\n/a/b.ts', '~~~~\n~~~\n/a/b.ts'],
  ['```npm i``` first\n/a/b.ts', '```npm i``` first\n[/a/b.ts]'],
  ['10. Run\n\n    ```\n    /a/b.ts\n    ```\n    /c/d.ts', '10. Run\n\n    ```\n    /a/b.ts\n    ```\n    [/c/d.ts]'],
  ['> - ```\n>   /a/b.ts\n>   ```\n/c/d.ts', '> - ```\n>   /a/b.ts\n>   ```\n[/c/d.ts]'],
])('%s', (text, expected) => expect(read(text)).toBe(expected));

// A line number has one to eight digits and does not begin with 0. Otherwise the colon stays in
// the path, which is then refused. Decoding happens once, so `%252F` becomes `%2F` and is refused
// as still encoded, and `/100%.txt` cannot be decoded at all.
test.each([
  ['file:///tmp/report.pdf', { path: '/tmp/report.pdf' }],
  ['file://localhost/tmp/a%20b.txt', { path: '/tmp/a b.txt' }],
  ['file:///C:/a.txt', { path: 'C:/a.txt' }],
  ['</a/b.rs:7:3>', { path: '/a/b.rs', line: 7 }],
  ['file://server/a.txt', undefined],
  ['/a/b.rs:0', undefined],
  ['/a/b.rs:123456789', undefined],
  ['/a/../b.txt', undefined],
  ['/a%252Fb.txt', undefined],
  ['/100%.txt', undefined],
  ['/a/b.txt?x', undefined],
  ['/a/b/', undefined],
  ['/a\\b.txt', undefined],
  ['C:/a. /b.txt', undefined],
])('%s as a file', (candidate, file) => expect(localFile(candidate)).toEqual(file));

// Anchors count mentions, not paths, so one file named twice has two entries. Unescaped, the
// underscores would be read as emphasis.
it('numbers every mention, and escapes what Markdown would read', () => {
  const { markdown, files } = fileMentions('/a/_x_.ts /a/_x_.ts');
  expect(markdown).toBe('[\\_x\\_.ts](#korvu-local-0) [\\_x\\_.ts](#korvu-local-1)');
  expect([...files.keys()]).toEqual(['#korvu-local-0', '#korvu-local-1']);
});

// With `:118` the name has 30 - 4 = 26 characters: 15 from the front, the ellipsis and 10 from the
// end. A name keeps at least 9 however small the room, so the last label is longer than the 5
// asked for.
test.each([
  ['quarterly-revenue-summary-final-copy.xlsx', undefined, 30, 'quarterly-revenue-s…-copy.xlsx'],
  ['quarterly-revenue-summary-final-copy.xlsx', 118, 30, 'quarterly-reven…-copy.xlsx:118'],
  ['abcdefghijklmnop.txt', 7, 5, 'abcd….txt:7'],
])('%s:%s within %s', (name, line, room, label) => {
  expect(chipLabel({ path: `/a/${name}`, line }, room)).toBe(label);
});

it('knows one path however it is written', () => {
  expect(pathKey('c:\\Users\\ana\\notes.txt')).toBe(pathKey('C:/Users/ana/notes.txt'));
});

// The blanks around the mark go with it, and one is put back unless the text ends or punctuation
// follows. A mark further on is left alone.
test.each([
  [' 📄 and more', ' and more'],
  ['📄️.', '.'],
  [' 📄 ', ''],
  [' and 📄', ' and 📄'],
])('%j after a chip', (text, rest) => expect(afterFileTag(text)).toBe(rest));

it('finds the same in a text that grows as in the whole of it', () => {
  const text =
    'See /a/b.ts:3 and `/c/d.ts`.\n\n```sh\ncat /e/f.ts\n```\n\n- [x](/g/h.md)\n- /My Docs/i j.txt, /k/l\n\n/m/n.rs';
  fc.assert(
    fc.property(fc.array(fc.nat(text.length)), (cuts) => {
      // In rising order each part begins with the one before, as a reply does while it grows.
      // Without the compare function, numbers would sort as strings, 10 before 9.
      const texts = cuts.sort((a, b) => a - b).map((cut) => text.slice(0, cut));
      const grown = texts.map((part) => fileMentions(part));
      // `/` has no complete line, so that call empties the memory and the next one reads its text
      // from the start.
      const anew = texts.map((part) => [fileMentions('/'), fileMentions(part)][1]);
      expect(grown).toEqual(anew);
    }),
  );
});
