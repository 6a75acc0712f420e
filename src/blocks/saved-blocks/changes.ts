import { compact } from '@/foundation/readers';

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

/** A block's values by control key. What was set on this phone and is not saved yet wins. */
export function storedFrom({ byId }: ControlIndex, saved: SavedValues, local: SavedValues): SavedValues {
  if (saved.size === 0) return local;
  const known = [...saved].flatMap(([id, value]): [string, UiValue][] => {
    const control = byId.get(id);
    return control ? [[control.key, value]] : [];
  });
  return new Map([...known, ...local]);
}
