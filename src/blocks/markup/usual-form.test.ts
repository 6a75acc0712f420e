/*
 * Checks that markup written in many ways ends in the same values, answers, words and assignments.
 * Most tables read their source with parseUi as complete and pass the result to the step that uses
 * it: buildScope for starting values, rightOption for quizzes, assignments for buttons. The table
 * of copied words goes through uiToMarkdown instead, from source to Markdown in one call.
 */
import { expect, test } from 'vitest';

import { uiToMarkdown } from '../copy-text';
import { rightOption } from '../controls';
import { assignments } from '../expressions/evaluate';
import { parseUi } from '../parse-ui';
import { buildScope } from '../scope';
import type { UiElement } from '../ui-node';

// toBe compares without conversion, so value="7" must arrive as the number 7 and "Rome" as a
// string. In the last row m has to be in the scope as 2 before n is worked out, which gives 2 * 3
// = 6.
test.each([
  ['<slider name="n" value={5} max={10}/>', 5],
  ['<toggle name="n" checked={false}/>', false],
  ['<toggle name="n" checked={true}/>', true],
  ['<var name="n" value={0}/>', 0],
  ['<var name="n" value={"Rome"}/>', 'Rome'],
  ['<slider name="n" defaultValue={60} max={200}/>', 60],
  ['<slider id="n" value="7"/>', 7],
  ['<input type="range" name="n" value="3">', 3],
  ['<input type="checkbox" name="n" checked>', true],
  ['<textarea name="n">Hello</textarea>', 'Hello'],
  ['<select name="n"><option value="s">Small<option value="m" selected>Medium</select>', 'm'],
  ['<var name="m" value="2"/><var name="n" value="{m * 3}"/>', 6],
])('%s begins as %j', (source, value) => expect(buildScope(parseUi(source, true), new Map()).get('n')).toBe(value));

/**
 * The last option has a comma in it, so a reader that split the list at commas would find four
 * options instead of three.
 */
const options = ['Paris', 'London', 'Rome, the eternal'];

// Each row marks London in another way: by letter, by place counted from one (correct={2}) or from
// zero (correctIndex={1}), by its words, by a flag on the option, or by the option's value "l".
test.each([
  `<quiz options='["Paris","London","Rome, the eternal"]' answer="B) London"/>`,
  `<quiz options={['Paris', 'London', 'Rome, the eternal']} correct={2}/>`,
  '<quiz><option>Paris</option><option correct>London</option><option>Rome, the eternal</option></quiz>',
  `<quiz options='["Paris","London","Rome, the eternal"]' correctAnswer="London"/>`,
  `<quiz options={['Paris', 'London', 'Rome, the eternal']} correctIndex={1}/>`,
  `<quiz options={[{text: 'Paris'}, {text: 'London', correct: true}, {text: 'Rome, the eternal'}]}/>`,
  '<quiz answer="l"><option value="p">Paris<option value="l">London<option>Rome, the eternal</quiz>',
])('%s has its options and its answer', (source) => {
  const { attrs } = parseUi(source, true)[0] as UiElement;
  // The options arrive as one string with bars between them. Empty pieces are dropped, so a bar at
  // either end does not matter.
  expect(attrs.get('options')!.split('|').filter(Boolean)).toEqual(options);
  // rightOption counts from zero, so London is 1 in every row.
  expect(rightOption(options, attrs.get('answer') ?? attrs.get('correct'))).toBe(1);
});

test.each([
  ['<callout text="Mind the step"/>', '> Mind the step'],
  ['<heading text="Today"/>', '**Today**'],
  ['<badge label="new"/>', 'new'],
  ['<quote text="Less is more." by="Mies"/>', '> Less is more.\n> Mies'],
  ['<steps><step title="Soak" description="Overnight."/></steps>', '1. **Soak**\n   Overnight.'],
  ['<list><item title="Rice" description="200 g"/></list>', '- **Rice**: 200 g'],
  ['<list>\n- Milk\n- <b>Eggs</b>\n</list>', '- Milk\n- Eggs'],
  ['<steps>1. Mix\n2. Bake</steps>', '1. Mix\n2. Bake'],
  ['<checklist items={["Hat", "Socks"]}/>', '- [ ] Hat\n- [ ] Socks'],
  ['<checklist>- [x] Hat\n- [ ] Socks</checklist>', '- [x] Hat\n- [ ] Socks'],
  ['<details><summary>Why?</summary>So.</details>', '**Why?**\n\nSo.'],
  [`<table headers="A,B" rows='[["1",2]]'/>`, '| A | B |\n| --- | --- |\n| 1 | 2 |'],
  [`<chart labels='["Mon","Tue"]' values='[1, 2.5]'/>`, '|  | Value |\n| --- | --- |\n| Mon | 1 |\n| Tue | 2.5 |'],
  ['<chart data={[{name: "Mon", value: 1}]}/>', '|  | Value |\n| --- | --- |\n| Mon | 1 |'],
  ['<rating value="4/5"/>', '4 / 5'],
  ['<text>## Today\nRain{/* or not */}</text>', '**Today**\n\nRain'],
])('%s shows its words', (source, words) => expect(uiToMarkdown(source)).toBe(words));

// n starts at 5, so the rows give 5 + 2, 5 + 1, 5 * 2 and 5 - 1. Handlers such as onClick must end
// up in the set attribute too, as that is the only one read here.
test.each([
  ['<button set="n += 2">', 7],
  ['<button set="n++">', 6],
  ['<button onClick={() => setN(n * 2)}>', 10],
  ['<button onclick="n = n - 1">', 4],
])('%s does what it says', (source, value) => {
  const { attrs } = parseUi(`${source}Go</button>`, true)[0] as UiElement;
  expect(assignments(attrs.get('set')!, new Map([['n', 5]])).get('n')).toBe(value);
});
