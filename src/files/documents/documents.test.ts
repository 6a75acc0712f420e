import { parse, type XmlAST } from 'react-native-svg';
import { expect, it, vi } from 'vitest';

import type { TextQuestion } from '@/controls/text-prompt';

import { tidyDrawing } from './drawing';
import { promptLink } from './prompt-link';
import { toHref } from './to-href';

it.each([
  [' example.com/a?b#c ', 'https://example.com/a?b#c'],
  ['ana@example.com', 'mailto:ana@example.com'],
  ['HTTPS://a.b', 'HTTPS://a.b'],
  ['https://a b', null],
  ['/notes', '/notes'],
  ['#top', '#top'],
  ['javascript:alert(1)', null],
  ['word', null],
  ['a b.c', null],
  [' ', null],
])('takes %j for the link %j', (typed, href) => expect(toHref(typed)).toBe(href));

it('asks again for what is no link', () => {
  const asked: TextQuestion[] = [];
  const onApply = vi.fn();
  promptLink({ ask: (question) => asked.push(question), present: '', onApply, onRemove: vi.fn() });
  const press = (text: string, value: string) => asked.at(-1)!.buttons.find((button) => button.text === text)!.onPress!(value);
  expect(asked[0]!.buttons.map(({ text }) => text)).toEqual(['Cancel', 'Remove', 'Apply']);
  press('Apply', '  ');
  expect(asked).toHaveLength(1);
  press('Apply', ' no link ');
  expect(asked[1]).toMatchObject({ value: 'no link', message: "That doesn't look like a link." });
  press('Apply', 'a.org');
  expect(onApply).toHaveBeenCalledExactlyOnceWith({ href: 'https://a.org', text: 'a.org' });
});

it('keeps a drawing from fetching, writes out its references, and gives it its box and its paper', () => {
  const read = (svg: string) => {
    const tags: string[] = [];
    const name = (element: XmlAST | string): void => {
      if (typeof element === 'string') return void tags.push(element);
      tags.push(element.props.fill ? `${element.tag} ${String(element.props.fill)}` : element.tag);
      element.children.forEach(name);
    };
    let box: unknown;
    parse(svg, (tree) => {
      const tidy = tidyDrawing(tree);
      name(tidy);
      box = tidy.props.viewBox;
      return tidy;
    });
    return { tags, box };
  };
  const pictures = '<image href="https://a.b/c.png"/><image href=" DATA:image/png;base64,AA"/><image/>';
  expect(read(`<svg width="120px" height="80"><g>${pictures}</g><feImage xlink:href="//a.b"/></svg>`)).toEqual({
    tags: ['svg', 'rect white', 'g', 'image'],
    box: '0 0 120 80',
  });
  expect(read('<svg width="50%" height="80" style="background: #111"><text fill="&quot;red&quot;">R&amp;D &#176;</text></svg>')).toEqual({
    tags: ['svg', 'rect #111', 'text "red"', 'R&D °'],
    box: undefined,
  });
});
