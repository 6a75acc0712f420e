import { render } from '@testing-library/react';
import { expect, it } from 'vitest';

import type { Phase, PhaseOf } from '@/message/phases';

import { stepDetail } from './step-detail';
import { hasStepTail } from './step-tail';

const calc = (...items: PhaseOf<'calc'>['items'] & object): Phase => ({ kind: 'calc', items });
const days = { label: 'Days', expression: '6 / 2', result: '3' };

it.each<[string | null, Phase]>([
  [null, { kind: 'thought', durationMs: 1 }],
  [null, { kind: 'memory', op: 'save', text: 'x'.repeat(28) }],
  ['x'.repeat(29), { kind: 'memory', op: 'save', text: 'x'.repeat(29) }],
  ['6 / 2 = 3', calc(days)],
  ['Days: 6 / 2 = 3Rest: 1 / 0 couldn’t be computed', calc(days, { label: 'Rest', expression: '1 / 0', error: 'x' })],
  ['6 / 2 ', calc({ expression: '6 / 2' })],
  [null, { kind: 'calc', result: '3' }],
  [null, { kind: 'python', ok: false }],
  [null, { kind: 'command', output: ' \n', exitCode: 0 }],
  ['Exit code 2', { kind: 'command', exitCode: 2 }],
  ['a.ts+3', { kind: 'fileChange', changed: [{ path: 'a.ts', added: 3, removed: 0 }, { path: 'a.ts', added: 9 }] }],
])('%s', (text, phase) => {
  const detail = stepDetail(phase);
  expect(detail && render(detail).container.textContent).toBe(text);
});

it.each<[boolean, Phase]>([
  [true, { kind: 'command', command: 'ls' }],
  [false, { kind: 'command', command: 'ls', pending: true }],
  [false, { kind: 'fileChange', changed: [{ path: 'a.ts', added: 0 }] }],
  [true, { kind: 'fileChange', changed: [{ path: 'a.ts', removed: 1 }] }],
])('a tail: %s for %j', (has, phase) => {
  expect(hasStepTail(phase)).toBe(has);
});
