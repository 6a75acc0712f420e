import { fillWords } from '../../src/blocks/expressions/interpolate';
import { createUiReader, parseUi } from '../../src/blocks/parse-ui';
import { buildScope, typedNames } from '../../src/blocks/scope';
import { elementsOf, type UiNode } from '../../src/blocks/ui-node';
import { arrivals, timeAnew, timeGrowing } from './timing';

const LENGTH = 20_000;

const long = (part: (index: number) => string) => {
  let source = '';
  for (let index = 0; source.length < LENGTH; index += 1) source += part(index);
  return source.slice(0, LENGTH);
};

const TAGS = long(
  (index) => `<card title="Day ${index}" subtitle="{price${index} * 2} €">
  <text>Walk along the **river** &amp; have a <b>coffee</b> at number ${index}.</text>
  <slider name="price${index}" min="0" max="50" value="${index % 50}"/>
  <list><item title="Bridge" value="{price${index}}"/><item title="Market"/></list>
</card>
`,
);

const OUTLINE = long(
  (index) => `card title="Day ${index}"
  Walk along the **river** and have a <b>coffee</b>.
  slider name=price${index} max=50 value=${index % 50}
  list
    item title=Bridge value={price${index}}
`,
);

const stored = new Map();
const use = (nodes: readonly UiNode[]) => [buildScope(nodes, stored), typedNames(nodes)];

/** What is worked out for each new word before anything is drawn. */
const createStep = () => {
  const read = createUiReader();
  return (source: string) => use(read(source, false));
};

const times = (source: string) => {
  const states = arrivals(source, 10);
  return {
    Korvu: timeGrowing(states, createStep),
    'read anew each time': timeAnew(states, (state) => use(parseUi(state))),
  };
};

/** What a drag works out before anything is drawn: the values, and the words of the parts that mention one. */
const ELEMENTS = parseUi(
  `<slider name="n" max="1000"/>${Array.from({ length: 59 }, (_, index) => `<stat value="{money(n * ${index})} of {n}"/>`).join('')}`,
  true,
);
const drag = Array.from({ length: 100 }, (_, index) => new Map([['n', index * 7]]));
const follow = () => (set: ReadonlyMap<string, number>) => {
  const scope = buildScope(ELEMENTS, set);
  return elementsOf(ELEMENTS).map(({ attrs }) => fillWords(attrs.get('value') ?? '', scope));
};

export const cases = {
  'a drag in a block of 60 elements that all follow it': () => ({ Korvu: timeGrowing(drag, follow) }),
  'a block of 20,000 characters in tags, 10 at a time': () => times(TAGS),
  'the same as an outline': () => times(OUTLINE),
};
