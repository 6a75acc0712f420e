import { expect, it, test } from 'vitest';

import { plainReply, uiToMarkdown } from './copy-text';

it('writes what a reply draws as Markdown', () => {
  expect(plainReply('Intro\n```ui\n<text>Hi</text>\n```\nBye')).toBe('Intro\nHi\nBye');
  expect(plainReply('<text>Hi</text>')).toBe('<text>Hi</text>');
  expect(plainReply('```mermaid\na-->b\n```\nc')).toBe('```mermaid\na-->b\n```\nc');
  expect(plainReply('```mermaid\na-->b')).toBe('```mermaid\na-->b');
});

test.each([
  ['<stat label=A value=1 change="+2"/><stat label=B value=2 caption="now"/><text>x</text>', '- A: 1 (+2)\n- B: 2, now\n\nx'],
  ['<callout title=Note>Be careful</callout>', '> **Note**\n>\n> Be careful'],
  ['<toggle name=dark label="Dark mode"/><input name=a label="A"/><choice name=b label="B"/>', '- Dark mode: No\n- B: –'],
  ['<slider name=p label=P value=1200 unit="€"/><text>{p * 2} {gone}</text>', '- P: €1,200\n\n2,400 {gone}'],
  ['<table><tr><th>A</th><th>B</th></tr><tr><td>1<br>2</td></tr></table>', '| A | B |\n| --- | --- |\n| 1 2 |  |'],
  ['<table>| <b>Total</b> due | 12 |\n| 3 |</table>', '|  |  |\n| --- | --- |\n| Total due | 12 |\n| 3 |  |'],
  ['<chart title=Sales labels="Q1,Q2"><series name=A values=",2"/><series name=B values="{1.5*2}"/></chart>', '**Sales**\n\n|  | A | B |\n| --- | --- | --- |\n| Q1 |  | 3 |\n| Q2 | 2 |  |'],
  ['<quote cite="Ada">Hi</quote>', '> Hi\n> Ada'],
  ['<var name=n value=1200 />[{n}](https://a.b?n={n})<image src="https://a.b?n={n}" width="100%"/>', '[1,200](https://a.b?n=1200)\n\n![](https://a.b?n=1200)'],
  ['<h1>Rome **now**</h1>', '**Rome now**'],
  ['<progress label=Done value=3 max="5"/>', '- Done: 60%'],
  ['a<br>b <b>Total: </b>12', 'a\nb Total: 12'],
  ['<card heading=H caption=c><text if="1 > 2">no</text>yes</card>', '**H**\n\nc\n\nyes'],
  ['<quiz name=q1 prompt="Why?" options="a|b, c"/>', '**Why?**\n\n- a\n- b, c'],
  ['<steps><step title=One time=9:00>do\n\nit</step><step>Two</step></steps>', '1. **One** (9:00)\n   do\n\n   it\n2. Two'],
  ['<ol><li title=A value="1"/><li>b</ol><ul><li>c</ul>', '1. **A** (1)\n2. b\n\n- c'],
  ['<ul><li>a<ol><li>b</li><li>c</li></ol></li><li title=T caption=C>d</li></ul>', '- a\n  1. b\n  2. c\n- **T**: C\n  d'],
  ['<ul><li><text>a</text><text>b</text></li></ul>', '- a b'],
  ['<checklist><check checked>a<check>b</checklist><heading></heading><var name="x"/>', '- [x] a\n- [ ] b'],
  ['<tabs><tab title=One>1</tab><tab title=Two>2</tab></tabs><details summary=More>x</details>', '**One**\n\n1\n\n**Two**\n\n2\n\n**More**\n\nx'],
])('%s', (source, copied) => {
  expect(uiToMarkdown(source)).toBe(copied);
});
