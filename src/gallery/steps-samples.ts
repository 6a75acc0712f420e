/*
 * Holds the sample phases that the gallery's step sections draw. Single phases are named once and
 * then put together into runs, scripts and plans, so one object can stand in several lists, and
 * even twice in one. Treat them as read-only: a change to one would show wherever it is used. Plan
 * times are worked out from the moment the module loads.
 */
import type { Phase, PhaseOf } from '@/message/phases';

const WAY = { url: 'https://en.wikipedia.org/wiki/Portuguese_Way', title: 'Portuguese Way', author: 'Wikipedia' };
/**
 * Three shapes of source: one with an author, one with a long title and no author, and one in
 * Arabic.
 */
const PAGES = [
  WAY,
  { url: 'https://www.caminodesantiago.gal/en/discover/the-ways-to-santiago', title: 'The ways to Santiago de Compostela, with maps, stages and places to stay' },
  { url: 'https://example.org/القاهرة', title: 'القاهرة' },
];

const search: Phase = { kind: 'search', sources: 3, items: PAGES, query: 'walking Lisbon to Porto distance' };
const fetched: Phase = { kind: 'fetch', sources: 1, items: [WAY] };
const thought: Phase = { kind: 'thought', durationMs: 4000, text: 'Most people walk 20 to 25 km a day with a pack.\nI’ll take 22.' };
const sum: Phase = { kind: 'calc', label: 'Days on the way', expression: '380 / 22', result: '17.27' };
/**
 * Has `items` where the phase above has a single expression, and pairs a sum that has a result
 * with one that failed.
 */
const sums: Phase = {
  kind: 'calc',
  items: [
    { label: 'Days', expression: '380 / 22', result: '17.27' },
    { label: 'Rest', expression: '7 / 0', error: 'Division by zero' },
  ],
};
/**
 * `ok` and the exit code say that it failed, though the output reads like a success, so a view has
 * to take the outcome from the fields and not from the text.
 */
const command: Phase = { kind: 'command', command: "bash -lc 'npm test -- --run src/reply'", output: 'Tests  12 passed\n', exitCode: 1, ok: false };
/**
 * A path far too long for one line, and a file with lines added but no `removed` at all.
 */
const change: Phase = {
  kind: 'fileChange',
  changed: [
    { path: 'src/a/rather/long/way/down/to/the/very/file/that/was/changed/tide-table.ts', added: 12, removed: 3 },
    { path: 'README.md', added: 1 },
  ],
};
const oneChange: Phase = { kind: 'fileChange', changed: [{ path: 'src/tide-table.ts', added: 12, removed: 3 }] };
const memory: Phase = { kind: 'memory', op: 'save', text: 'Likes to walk along the river every morning, before breakfast, whatever the weather is' };
const page: Phase = { kind: 'html', op: 'edit', title: 'Clock', editCount: 4, htmlId: 'none' };
const broken: Phase = { kind: 'python', error: 'The sandbox did not start.' };
const weather: Phase = { kind: 'weather', place: 'القاهرة' };
const connected: Phase = { kind: 'mcp', server: 'Mail', completed: 'Looked through the mail of the last three weeks for everything about the walk' };

/** Runs as they stand in old replies. */
export const SETTLED: [title: string, phases: Phase[]][] = [
  ['One search', [search]],
  ['One thought', [thought]],
  ['Two thoughts and a page', [thought, thought, fetched]],
  ['A stack', [thought, search, fetched, sums, command, change, memory, page, connected]],
  ['Without a detail', [{ kind: 'history', matches: 2 }]],
  ['A failure', [broken]],
  ['Right to left', [weather]],
  ['Several rows', [{ kind: 'weather', error: 'x' }, thought, { kind: 'question' }]],
  ['Long words', [connected]],
];

/**
 * From one phase to a mixed run of four, each drawn as a run of its own.
 */
export const TOLD: Phase[][] = [[command], [oneChange], [thought, command, oneChange, search]];

/** What a reply does one after the other. */
export const SCRIPT: Phase[] = [thought, search, fetched, sum, weather, connected, command, change, memory];

/**
 * 61 seconds before loading, so that times counted from here are already past a minute.
 */
const START = Date.now() - 61_000;

/**
 * The steps follow on without a gap: the first lasts 12 s, the second 28 s, and the third, at
 * index 2 like `current`, has begun but not ended. The last has no times, as it hasn't begun.
 */
export const PLAN: PhaseOf<'plan'> = {
  kind: 'plan',
  current: 2,
  steps: [
    { title: 'Find out how far it is', from: 0, startedAt: START, endedAt: START + 12_000 },
    { title: 'Find places to sleep that are open in March, and that take people who arrive late in the evening', from: 2, startedAt: START + 12_000, endedAt: START + 40_000 },
    { title: 'اختيار أيام المشي', from: 4, startedAt: START + 40_000 },
    { title: 'Write it all down' },
  ],
};
/**
 * A copy that ends 75 s after the start. Its steps are those of `PLAN`, so the third still has no
 * end of its own.
 */
export const ENDED_PLAN = { ...PLAN, endedAt: START + 75_000 };
/**
 * The last phase is a pending copy, which leaves the shared `weather` done in the other lists.
 * With five phases, the largest `from` in the plan, 4, still points into this list.
 */
export const PLANNED: Phase[] = [thought, search, fetched, sum, { ...weather, pending: true }];
