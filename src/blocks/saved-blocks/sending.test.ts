/*
 * Runs the sync against the real block state, with fake timers and a backend whose answers each
 * test gives by hand. A value set here goes into the block state and the sync alike; the sync
 * batches it, sends it, and drops it from the block state once it is saved. Every send is recorded
 * in order, so a test can answer or fail one save while others are still under way.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { dropBlockState, readBlockState, writeBlockState } from '../block-state';
import type { UiValue } from '../ui-values';

import type { Control } from './controls';
import { createUiSync, type BlockChange, type Saved } from './sending';

const BLOCK = 'm:4';
const control = (key: string, kind: Control['kind'], rows?: Control[]): Control => ({
  key,
  id: key,
  kind,
  initial: null,
  rows,
});
const slider = control('s', 'slider');
const toggle = control('t', 'toggle');

const sent: { changes: BlockChange[]; answer: (saved?: Partial<Saved>) => void; fail: (error: Error) => void }[] = [];
const onFailure = vi.fn();
const target = {
  block: 4,
  send: (changes: BlockChange[]) =>
    new Promise<Saved>((resolve, reject) => {
      sent.push({
        changes,
        // By default all changes count as stored and current; a test overrides either.
        answer: (saved) => resolve({ saved: changes.length, current: true, ...saved }),
        fail: reject,
      });
    }),
};

let sync: ReturnType<typeof createUiSync>;
beforeEach(() => {
  vi.useFakeTimers();
  sync = createUiSync({ onFailure });
});
afterEach(() => {
  sent.length = 0;
  // The block state is shared by the tests, while the sync is made anew for each.
  dropBlockState(BLOCK, ['s', 't']);
  vi.useRealTimers();
});

function set(each: Control, value: UiValue) {
  writeBlockState(BLOCK, new Map([[each.key, value]]));
  sync.change(BLOCK, target, each, value);
}
/**
 * Runs the timers that are due now and lets pending promises go on.
 */
const settle = () => vi.advanceTimersByTimeAsync(0);

it('saves what is dragged on the way, with its latest value', async () => {
  for (let step = 0; step < 9; step += 1) {
    set(slider, step);
    await vi.advanceTimersByTimeAsync(100);
  }
  // The first timer is due at 400 ms, when step 3 is the latest; step 4 starts the next, which
  // fires at 800 ms with 7.
  expect(sent.map(({ changes }) => changes)).toEqual([
    [{ control: 's', kind: 'slider', block: 4, value: 3 }],
    [{ control: 's', kind: 'slider', block: 4, value: 7 }],
  ]);
  // A tap elsewhere takes the waiting value along.
  set(toggle, true);
  await settle();
  expect(sent[2]?.changes.map(({ value }) => value)).toEqual([8, true]);
});

it('lets the saved value show once it is there, unless the control was set again', async () => {
  set(toggle, true);
  await settle();
  set(slider, 1);
  sync.flush(BLOCK);
  set(slider, 2);
  sent[0]?.answer();
  // This save carried 1, but 2 is waiting by now, so the slider stays while the toggle is dropped.
  sent[1]?.answer();
  await settle();
  expect([...readBlockState(BLOCK)]).toEqual([['s', 2]]);
  sync.flushAll();
  // None of the one change was stored, so the value stays in the block although nothing is left to
  // send.
  sent[2]?.answer({ saved: 0 });
  await settle();
  expect([...readBlockState(BLOCK)]).toEqual([['s', 2]]);
  expect(sync.size()).toBe(0);
});

it('keeps what could not be saved, and takes it up again', async () => {
  set(toggle, true);
  await settle();
  sent[0]?.fail(new Error('offline'));
  await settle();
  expect(onFailure).toHaveBeenCalledWith(new Error('offline'));
  // The failed save left no entry behind; the value is found again in the block state.
  sync.adopt(BLOCK, target, { byKey: new Map([['t', toggle]]), byId: new Map() });
  await settle();
  expect(sent[1]?.changes).toEqual([{ control: 't', kind: 'toggle', block: 4, value: true }]);
});

it('sends the rest of a checklist along, within the limit of a save', async () => {
  const rows: Control[] = Array.from({ length: 80 }, (_, index) => control(`r${index}`, 'check'));
  // Each row refers to the whole list, itself included, so this has to wait until all rows exist.
  for (const row of rows) row.rows = rows;
  sync.change(BLOCK, target, rows[3]!, true);
  await settle();
  // The row that was set goes in first, then 63 of the other 79 fill the batch, marked ifAbsent.
  expect(sent[0]?.changes).toHaveLength(64);
  expect(sent[0]?.changes.filter(({ ifAbsent }) => !ifAbsent)).toEqual([
    { control: 'r3', kind: 'check', block: 4, value: true },
  ]);
});
