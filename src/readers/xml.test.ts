/*
 * Checks the XML scanner, the tree built from it, entity decoding and the relationships of office
 * files. Much of the input is broken on purpose: the tests fix what is still read from it and what
 * is refused.
 */
import { expect, it, test } from 'vitest';

import { LIMITS } from '@/foundation/file-kinds/limits';

import { relationshipsOf } from './relationships';
import { decodeEntities, descend, findAll, localName, parseXml, scanXml, textOf } from './xml';

/** What a scan tells, in one line. */
function told(xml: string): string {
  const parts: string[] = [];
  scanXml(xml, {
    // What open returns steers the scan, and false stops it, so void drops the count that push
    // gives back.
    open: (name, attributes) => void parts.push(`<${[name, ...[...attributes].map(([key, value]) => `${key}=${value}`)].join(' ')}>`),
    close: (name) => void parts.push(`</${name}>`),
    text: (text) => void parts.push(text),
  });
  return parts.join('');
}

// Declarations, doctypes and comments tell nothing. An unfinished CDATA section keeps its words,
// while an unfinished comment or tag is dropped with all after it.
test.each([
  ['\ufeff<?xml version="1.0"?><!DOCTYPE a [<!ENTITY b "c>">]><a>x</a>', '<a>x</a>'],
  [`<w:p a="1 > 0" b = 'it"s' c=d/>`, `<w:p a=1 > 0 b=it"s></w:p>`],
  ['a<![CDATA[<b>&amp;]]>c<!-- <x> -->d', 'a<b>&amp;cd'],
  ['a<![CDATA[b', 'ab'],
  ['<a>b<!-- c</a>', '<a>b'],
  ['<a>b<c d="', '<a>b'],
  ['< a>b', 'b'],
])('scans %j', (xml, expected) => expect(told(xml)).toBe(expected));

it('decodes the entities that it knows, each once', () => {
  // "&amp;lt;" must end as "&lt;": a second pass would make a tag's sign of it. Unknown names stay
  // as written, impossible code points vanish.
  expect(decodeEntities('&lt;&#65;&#x42;&#X43;&foo;&#0;&#xD800;&#x110000;&amp;lt;&shy;|&nbsp;')).toBe('<AB&#X43;&foo;&lt;|\u00a0');
  expect(decodeEntities('Caf&eacute; M&uuml;ller, 5&nbsp;&euro;, &iquest;no? &Agrave;&yuml;&szlig;&times;')).toBe('Café Müller, 5\u00a0€, ¿no? Àÿß×');
});

it.each([
  ['one long name', `${'a'.repeat(300_000)}="b"`],
  ['very many values', 'a="" '.repeat(300_000)],
])('reads a tag with %s in the time that its length takes', (_, attributes) => {
  // The limit is generous for one pass, but not for work that grows with the square of 300,000.
  const began = performance.now();
  expect(textOf(parseXml(`<a ${attributes}>x</a>`))).toBe('x');
  expect(performance.now() - began).toBeLessThan(2000);
});

it('stops when it is told to', () => {
  let count = 0;
  scanXml('<a/><b/><c/>', { open: () => ++count < 2 });
  expect(count).toBe(2);
});

it('builds a tree out of what is closed wrongly, too', () => {
  // The stray "</d>" closes nothing, and "</b>" closes the open "c" too, so "e" lands beside "b".
  const tree = parseXml('<a><b><c>1</d></b> <e>2</e></a>');
  expect(textOf(tree)).toBe('1 2');
  expect([descend(tree, 'b', 'c')?.children, descend(tree, 'b', 'e'), findAll(tree, 'e').length]).toEqual([['1'], undefined, 1]);
  expect([localName('w:p'), localName('p')]).toEqual(['p', 'p']);
});

it('refuses what is empty or nested too deeply', () => {
  // Returns a function, since expect must make the call itself to catch the error.
  const nested = (depth: number) => () => parseXml('<a>'.repeat(depth));
  expect(nested(LIMITS.xmlDepth)).not.toThrow();
  expect(nested(LIMITS.xmlDepth + 1)).toThrow('The document is nested too deeply.');
  expect(() => parseXml('only words')).toThrow('The document has no content.');
});

it('finds what a part of an office file refers to', () => {
  const members: Record<string, string> = {
    'ppt/slides/_rels/a.xml.rels': `<r:Relationships>
      <r:Relationship Id="r1" Type="http://x/image" Target="../media/a.png"/>
      <r:Relationship Id="r2" Type="http://x/hyperlink" Target="https://a.com/?b&amp;c" TargetMode="External"/>
      <r:Relationship Id="r3" Type="http://x/theme" Target="/ppt/theme.xml"/><r:Relationship Id="r4"/></r:Relationships>`,
  };
  const archive = { text: (path: string) => members[path] };
  // "../media" is resolved from the folder of the slide, a leading slash from the root, and an
  // external target only has its entities decoded. The bare r4 is left out.
  expect([...relationshipsOf(archive, 'ppt/slides/a.xml')]).toEqual([
    ['r1', { kind: 'image', target: 'ppt/media/a.png', external: false }],
    ['r2', { kind: 'hyperlink', target: 'https://a.com/?b&c', external: true }],
    ['r3', { kind: 'theme', target: 'ppt/theme.xml', external: false }],
  ]);
  expect(relationshipsOf(archive, 'a.xml').size).toBe(0);
});
