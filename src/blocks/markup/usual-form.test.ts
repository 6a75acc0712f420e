import { expect, test } from 'vitest';

import { uiToMarkdown } from '../copy-text';
import { rightOption } from '../controls';
import { parseUi } from '../parse-ui';
import { buildScope } from '../scope';
import type { UiElement } from '../ui-node';

test.each([
  ['<slider name="n" value={5} max={10}/>', 5],
  ['<toggle name="n" checked={false}/>', false],
  ['<toggle name="n" checked={true}/>', true],
  ['<var name="n" value={0}/>', 0],
  ['<var name="n" value={"Rome"}/>', 'Rome'],
  ['<var name="m" value="2"/><var name="n" value="{m * 3}"/>', 6],
])('%s begins as %j', (source, value) => expect(buildScope(parseUi(source, true), new Map()).get('n')).toBe(value));

const options = ['Paris', 'London', 'Rome, the eternal'];

test.each([
  `<quiz options='["Paris","London","Rome, the eternal"]' answer="B) London"/>`,
  `<quiz options={['Paris', 'London', 'Rome, the eternal']} correct={2}/>`,
  '<quiz><option>Paris</option><option correct>London</option><option>Rome, the eternal</option></quiz>',
  '<quiz answer="l"><option value="p">Paris<option value="l">London<option>Rome, the eternal</quiz>',
])('%s has its options and its answer', (source) => {
  const { attrs } = parseUi(source, true)[0] as UiElement;
  expect(attrs.get('options')!.split('|').filter(Boolean)).toEqual(options);
  expect(rightOption(options, attrs.get('answer') ?? attrs.get('correct'))).toBe(1);
});

test.each([
  ['<callout text="Mind the step"/>', '> Mind the step'],
  ['<heading text="Today"/>', '**Today**'],
  ['<badge label="new"/>', 'new'],
  ['<quote text="Less is more." by="Mies"/>', '> Less is more.\n> Mies'],
  ['<steps><step title="Soak" description="Overnight."/></steps>', '1. **Soak**\n   Overnight.'],
  ['<list><item title="Rice" description="200 g"/></list>', '- **Rice**: 200 g'],
])('%s shows its words', (source, words) => expect(uiToMarkdown(source)).toBe(words));
