import type { Part, Reply } from '../chat/reply';

const CHANGED = [
  { path: '/Users/ana/projects/open-workshop/src/server/settings.ts', added: 12, removed: 3 },
  { path: '/Users/ana/projects/open-workshop/README.md', added: 4 },
];

export const work: Reply = {
  about: 'A reply with every other kind of step, with long names and names that run from right to left',
  title: 'All hands',
  parts: [
    { step: { kind: 'history', query: 'workshop' }, done: { matches: 2 } },
    { step: { kind: 'memory', op: 'search' }, done: { count: 3 } },
    { step: { kind: 'skill', name: 'Mending lamps' }, done: { ok: true } },
    { step: { kind: 'file', op: 'read', name: 'دليل الورشة.pdf' } },
    { step: { kind: 'imageSearch', query: 'a lamp that was mended twice' }, done: { results: [] } },
    { step: { kind: 'integrationSuggestion', query: 'invitations' }, done: { items: [] } },
    { step: { kind: 'chart' } },
    'I know now what you have, so let me see in /Users/ana/projects/open-workshop/src/server/settings.ts what is missing.\n\n',
    { step: { kind: 'weather', place: 'القاهرة' }, takes: 1200, done: { error: 'No answer' } },
    { step: { kind: 'mcp', server: 'Calendar', completed: 'Looked through the calendars of everybody who said that they would come' }, takes: 1600, done: { ok: true } },
    { step: { kind: 'codeAction', op: 'look', device: 'Ana’s laptop' }, takes: 1000, done: { ok: true } },
    { step: { kind: 'command', command: "bash -lc 'npm test -- --run src/server'" }, takes: 1600, done: { ok: false, exitCode: 1, output: 'settings.test.ts\n  ✗ reads the port\n\n1 failed, 11 passed\n' } },
    { step: { kind: 'fileChange', changed: CHANGED }, takes: 900, done: { ok: true } },
    { step: { kind: 'work', title: 'Opened the workshop’s page' }, takes: 900, done: { ok: true } },
    { step: { kind: 'work', preview: true }, takes: 900, done: { ok: true } },
    { step: { kind: 'memory', op: 'save', text: 'The workshop’s server reads its port from the settings, and its tests expect 8080 there' }, done: { ok: true } },
    { step: { kind: 'theme', summary: 'Green' }, done: { ok: false, error: 'Not now' } },
    'The sign-up form works again: its server had forgotten its port.',
  ],
};

const files = (count: number) => Array.from({ length: count }, (_, index): Part => ({ step: { kind: 'fileChange', changed: [{ path: `src/page-${index + 1}.ts`, added: index }] }, takes: 20, done: { ok: true } }));

export const stack: Reply = {
  about: 'Two hundred steps in a row',
  title: 'A long list',
  parts: [...files(200), 'All two hundred pages have a footer now.'],
};
