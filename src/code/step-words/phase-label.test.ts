import { expect, it } from 'vitest';

import { phaseLabel } from './phase-label';
import type { Step } from './step';

const memory = (text: string): Step => ({ kind: 'memory', op: 'save', text });
const thought = (durationMs: number): Step => ({ kind: 'thought', durationMs });
const WALKS = 'Walks along the river every morning before breakfast';

it.each<[Step, string]>([
  [thought(400), 'Thought it over'],
  [thought(1499), 'Thought for 1 second'],
  [thought(1500), 'Thought for 2 seconds'],
  [{ kind: 'fetch', sources: 1 }, 'Read 1 page'],
  [{ kind: 'fetch', sources: 0 }, 'Read 0 pages'],
  [{ kind: 'history', matches: 0 }, 'Searched your threads'],
  [{ kind: 'calc', label: 'Days', error: 'Division by zero' }, "Couldn't calculate"],
  [{ kind: 'python', ok: false }, "Couldn't run the code"],
  [{ kind: 'python', ok: false, durationMs: 0 }, 'Code hit an error'],
  [{ kind: 'document', op: 'create', title: ' Plan ' }, 'Wrote Plan'],
  [{ kind: 'document', op: 'create', title: 'Plan', ok: false }, "Couldn't write the document"],
  [{ kind: 'computer', auto: true, decision: 'denied', device: 'Mac' }, 'Moved to Mac'],
  [{ kind: 'codeAction', op: 'look', device: 'Mac', ok: false }, "Couldn't check Dovra projects on Mac"],
  [{ kind: 'codeAction', op: 'send', session: ' ', pending: true }, 'Messaging a code session'],
  [{ kind: 'fileChange', changed: [{ path: 'src\\app.ts' }, { path: 'src\\app.ts' }] }, 'Changed app.ts'],
  [{ kind: 'work', preview: true, ok: false }, "Couldn't check the result"],
  [{ kind: 'memory', op: 'forget', count: 1 }, 'Removed from memory · 1 memory'],
  [memory(`${WALKS}, ${'x'.repeat(60)}`), `Saved to memory · ${WALKS}…`],
  [memory(`${'a'.repeat(79)}🙂`), `Saved to memory · ${'a'.repeat(79)}…`],
])('%j', (step, words) => {
  expect(phaseLabel(step)).toBe(words);
});

it.each<[Step, string]>([
  [{ kind: 'command', command: "bash -lc 'make test'", pending: true }, 'Running make'],
  [{ kind: 'command', command: '$(which make)', ok: false }, 'Command failed'],
  [{ kind: 'fileChange', changed: [{ path: 'a/b.ts' }, { path: 'c.ts' }], pending: true }, 'Changing 2 files'],
  [thought(9000), 'Thought'],
])('told: %j', (step, words) => {
  expect(phaseLabel(step, true)).toBe(words);
});
