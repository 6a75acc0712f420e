import { expect, it } from 'vitest';

import { stackLabel } from './stack-label';
import type { Step, StepOf } from './step';

const thought: Step = { kind: 'thought', durationMs: 4000 };
const search: Step = { kind: 'search', sources: 3 };
const fetched = (sources: number): Step => ({ kind: 'fetch', sources });
const python: Step = { kind: 'python' };
const change = (path: string, ok?: boolean): Step => ({ kind: 'fileChange', changed: [{ path }], ok });
const used = (server: string, ok?: boolean): Step => ({ kind: 'mcp', server, ok });
const work = (title?: string, verb?: string, noun = 'file'): StepOf<'work'> => ({
  kind: 'work',
  title,
  tally: verb === undefined ? undefined : { verb, noun },
});
const look = (title?: string): Step => ({ kind: 'work', preview: true, title });
const send: Step = { kind: 'codeAction', op: 'send', session: 'Tides' };
const stop: Step = { kind: 'codeAction', op: 'stop', session: 'Tides' };

it.each<[string, Step[]]>([
  ['Thought it over', [thought, thought]],
  ['Thought for 4 seconds and searched the web', [thought, search]],
  ['Searched the web and read 5 pages', [search, fetched(3), thought, fetched(2)]],
  ['Searched the web, read 1 page, and ran code 2 times', [search, fetched(1), python, python]],
  ['Messaged Tides 3 times', [send, send, send]],
  ['Messaged Tides and 1 more step', [send, stop]],
  ['Used Mail and Maps', [used('Mail'), used('Maps', false)]],
  ["Couldn't reach Mail", [used('Mail', false), used('Mail', false)]],
  ['Changed 1 file', [change('a.ts'), change('b.ts', false)]],
  ["Couldn't change 2 files", [change('a.ts', false), change('b.ts', false)]],
  ['Opened Mail 2 times', [work('Opened Mail'), work('Opened Mail')]],
  ['Opened Mail and 1 more step', [work('Opened Mail'), work()]],
  ['Took 2 steps on your computer', [work(), work()]],
  ['Read 3 files, ran 1 search', [work('a', 'Read'), work('b', 'Read'), work('c', 'Ran', 'search'), work('d', 'Read')]],
  ['Checked the result 2 times', [look(), look()]],
  ['Looked at the page and 1 more check', [look('Looked at the page'), look()]],
])('%s', (label, steps) => {
  expect(stackLabel(steps)).toBe(label);
});

it('leaves the thoughts out when it is told shortly', () => {
  expect([stackLabel([thought, search], true), stackLabel([thought, thought], true)]).toEqual(['Searched the web', 'Thought']);
});
