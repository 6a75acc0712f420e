import type { Phase } from '../../src/message/phases';
import { fileMentions } from '../../src/prose/file-mentions';
import { createBlockLexer } from '../../src/prose/lexer';
import { createSteadyPlan } from '../../src/reply/steady-plan';
import { mixedAnswer } from './answers';
import { arrivals, timeGrowing } from './timing';

const LENGTH = 40_000;
const PHASES = 200;

const kinds = ['thought', 'search', 'fetch', 'calc'];
const phases = Array.from({ length: PHASES }, (_, index) => {
  return { kind: kinds[index % kinds.length], contentOffset: (index * LENGTH) / PHASES } as Phase;
});

/** The reply in the states that it passes, a word or two at a time. A list of phases stays the same until it grows. */
function statesOf(text: string) {
  let given: readonly Phase[] = [];
  return arrivals(text, 10).map((content) => {
    const count = phases.filter(({ contentOffset = 0 }) => contentOffset <= content.length).length;
    if (count !== given.length) given = phases.slice(0, count);
    return { content, given };
  });
}

/** What is worked out for each new word before anything is drawn. */
function createStep() {
  const build = createSteadyPlan();
  let lexed = { key: '', lex: createBlockLexer() };
  return ({ content, given }: { content: string; given: readonly Phase[] }) => {
    const last = build(content, given, { live: true }).at(-1);
    if (last?.type !== 'text') return;
    if (last.key !== lexed.key) lexed = { key: last.key, lex: createBlockLexer() };
    lexed.lex(fileMentions(last.text).markdown);
  };
}

export const cases = {
  'a reply of 40,000 characters with 200 phases, 10 characters at a time': () => ({
    Korvu: timeGrowing(statesOf(mixedAnswer.slice(0, LENGTH)), createStep),
  }),
};
