import { dropBlockState, isBlockShown, readBlockState } from '../block-state';
import { sameValue, type UiValue } from '../ui-values';

import { asWritten, changeFor, type UiChange } from './changes';
import type { Control, ControlIndex } from './controls';

/** Sends what people set in blocks to the backend, in short batches. */

const MOST_CHANGES = 64;

/** Values that change while a finger moves or types wait a little. */
const DELAYS_MS: Partial<Record<Control['kind'], number>> = { slider: 400, input: 600 };

export type BlockChange = UiChange & { block: number };

export interface Saved {
  /** How many of the changes the backend stored. */
  saved: number;
  /** The saved values on this phone show the changes by now. */
  current: boolean;
}

/** Where the changes of a block go. */
export interface SyncTarget {
  /** Where the block begins in its reply's text. */
  block: number;
  send(changes: BlockChange[]): Promise<Saved>;
}

interface Entry {
  target: SyncTarget;
  /** The latest value of each control, by control key. */
  waiting: Map<string, { control: Control; value: UiValue }>;
  /** How many saves under way carry each control. */
  flying: Map<string, number>;
  due: number;
  timer?: ReturnType<typeof setTimeout>;
}

export function createUiSync({ onFailure }: { onFailure: (error: unknown) => void }) {
  const entries = new Map<string, Entry>();

  function entryOf(block: string, target: SyncTarget): Entry {
    const entry = entries.get(block) ?? { target, waiting: new Map(), flying: new Map(), due: 0 };
    entry.target = target;
    entries.set(block, entry);
    return entry;
  }

  /** A timer only ever moves earlier, so what is dragged without a pause is saved on the way. */
  function schedule(block: string, entry: Entry, delay: number) {
    const due = Date.now() + delay;
    if (entry.timer !== undefined && entry.due <= due) return;
    clearTimeout(entry.timer);
    entry.due = due;
    entry.timer = setTimeout(() => flush(block), delay);
  }

  function flush(block: string) {
    const entry = entries.get(block);
    if (!entry) return;
    clearTimeout(entry.timer);
    entry.timer = undefined;
    if (entry.waiting.size === 0) return;
    const sent = entry.waiting;
    entry.waiting = new Map();
    for (const key of sent.keys()) entry.flying.set(key, (entry.flying.get(key) ?? 0) + 1);
    void save(block, entry, sent);
  }

  async function save(block: string, entry: Entry, sent: Entry['waiting']) {
    const { target } = entry;
    const changes = batchOf(sent).map((change) => ({ ...change, block: target.block }));
    let isSaved = false;
    try {
      const { saved, current } = await target.send(changes);
      isSaved = saved === changes.length && (current || !isBlockShown(block));
    } catch (error) {
      onFailure(error);
    }
    land(block, entry, sent, isSaved);
  }

  function land(block: string, { waiting, flying, timer }: Entry, sent: Entry['waiting'], isSaved: boolean) {
    for (const key of sent.keys()) {
      const others = (flying.get(key) ?? 1) - 1;
      if (others > 0) flying.set(key, others);
      else flying.delete(key);
    }
    const state = readBlockState(block);
    const isDone = ([key, { value }]: [string, { value: UiValue }]) =>
      !flying.has(key) && !waiting.has(key) && state.has(key) && sameValue(state.get(key), value);
    // The saved value shows through from here on.
    if (isSaved)
      dropBlockState(
        block,
        [...sent].filter(isDone).map(([key]) => key),
      );
    if (waiting.size + flying.size > 0) return;
    clearTimeout(timer);
    entries.delete(block);
  }

  return {
    change(block: string, target: SyncTarget, control: Control, value: UiValue) {
      const entry = entryOf(block, target);
      entry.waiting.set(control.key, { control, value });
      schedule(block, entry, DELAYS_MS[control.kind] ?? 0);
    },

    /** Takes up what was set while there was nowhere to send it, or what failed to be saved. */
    adopt(block: string, target: SyncTarget, { byKey }: ControlIndex) {
      const known = entries.get(block);
      const left = [...readBlockState(block)].flatMap(([key, value]) => {
        const control = byKey.get(key);
        return control && !known?.waiting.has(key) && !known?.flying.has(key) ? [{ control, value }] : [];
      });
      if (left.length === 0 && !known?.waiting.size) return;
      const entry = entryOf(block, target);
      for (const each of left) entry.waiting.set(each.control.key, each);
      schedule(block, entry, 0);
    },

    flush,
    flushAll() {
      for (const block of [...entries.keys()]) flush(block);
    },

    /** What was set in a block that has gone is sent no more. */
    drop(block: string) {
      clearTimeout(entries.get(block)?.timer);
      entries.delete(block);
    },

    /** What belongs to a person who has left is sent no more. */
    forget() {
      for (const { timer } of entries.values()) clearTimeout(timer);
      entries.clear();
    },

    /** How many blocks have something to send or under way. */
    size: () => entries.size,
  };
}

/** The changes, and with a row of a checklist the rest of its list, so that the saved list is whole. */
function batchOf(waiting: Entry['waiting']): UiChange[] {
  const batch = new Map([...waiting.values()].map(({ control, value }) => [control.id, changeFor(control, value)]));
  for (const { control } of waiting.values()) {
    for (const row of control.rows ?? []) {
      if (batch.size < MOST_CHANGES && !batch.has(row.id)) batch.set(row.id, asWritten(row));
    }
  }
  return [...batch.values()];
}
