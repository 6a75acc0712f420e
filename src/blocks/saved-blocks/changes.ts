import { compact } from '@/foundation/readers';
import type { ValueChange } from '@/thread-data/outbox';

import { sameValue, type UiValue } from '../ui-values';
import type { Control, ControlIndex } from './controls';
import type { SavedValues } from './saved-rows';

/** What the backend is told of one control. It learns the words too, so that the model can read what was set. */
export interface UiChange {
  control: string;
  kind: Control['kind'];
  /** The control is back at what the markup gives. */
  reset?: true;
  value?: UiValue;
  label?: string;
  says?: string;
  /** A value that is already saved stays. */
  ifAbsent?: true;
}

export function changeFor(control: Control, value: UiValue): UiChange {
  const { id, kind, initial, rows } = control;
  if (!rows && sameValue(value, initial)) return { control: id, kind, reset: true };
  return written(control, value);
}

/** A row of a checklist as the markup gives it: it goes along with a changed row of the list. */
export const asWritten = (row: Control): UiChange => ({ ...written(row, row.initial), ifAbsent: true });

const written = ({ id, kind, label, says }: Control, value: UiValue): UiChange =>
  compact({ control: id, kind, value, label, says: says?.(value) || undefined });

/** The saved values of a block with what waits to be saved, which an earlier run of the app may have left. */
export function withWaiting(saved: SavedValues, waiting: readonly ValueChange[] | undefined, block: number): SavedValues {
  const changes = waiting?.filter((change) => change.block === block && !(change.ifAbsent && saved.has(change.control))) ?? [];
  if (changes.length === 0) return saved;
  const values = new Map(saved);
  for (const { control, value } of changes) {
    if (value === undefined) values.delete(control);
    else values.set(control, value as UiValue);
  }
  return values;
}

/** A block's values by control key. What was set on this phone and is not saved yet wins. */
export function storedFrom({ byId }: ControlIndex, saved: SavedValues, local: SavedValues): SavedValues {
  if (saved.size === 0) return local;
  const known = [...saved].flatMap(([id, value]): [string, UiValue][] => {
    const control = byId.get(id);
    return control ? [[control.key, value]] : [];
  });
  return new Map([...known, ...local]);
}
