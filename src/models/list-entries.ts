import { scoreText } from '@/foundation/score-text';

import type { ModelEntry } from './catalog';
import { AUTO, AUTO_KEY } from './model-choice';
import { layoutModels, pickerEntries, type PickerHeading, type PickerLayout } from './picker-layout';
import { searchModels } from './search-models';

interface ModelListRow {
  kind: 'model';
  key: string;
  model: ModelEntry;
  label: string;
  /** Null for the row that can't be pinned. */
  pinned: boolean | null;
}

export type ModelListEntry = PickerHeading | ModelListRow;

const AUTO_ROW: ModelListRow = { kind: 'model', key: AUTO_KEY, model: AUTO, label: AUTO.name, pinned: null };

/** The same model may be had through a subscription and without one. */
const namedLabel = ({ name, provider, subscription }: ModelEntry) => (subscription ? `${name} · ${provider}` : name);

type Pins = ReadonlySet<string>;

const toRow = (model: ModelEntry, label: string, pins: Pins): ModelListRow => ({
  kind: 'model',
  key: model.key,
  model,
  label,
  pinned: pins.has(model.key),
});

/** The models that fit a query. The chosen one is among those searched, wherever it comes from. */
export function foundEntries(
  layout: PickerLayout,
  current: ModelEntry | null,
  pins: Pins,
  query: string,
): ModelListEntry[] {
  const models = layoutModels(layout);
  if (current && !models.some(({ key }) => key === current.key)) models.push(current);
  const rows = searchModels(models, query).map((model) => toRow(model, namedLabel(model), pins));
  return scoreText(AUTO.name, query) > 0 ? [AUTO_ROW, ...rows] : rows;
}

/** All models by section. The chosen one is there even when no section has it. */
export function allEntries(layout: PickerLayout, current: ModelEntry | null, pins: Pins): ModelListEntry[] {
  const entries = pickerEntries(layout);
  const isListed = !current || entries.some(({ key }) => key === current.key);
  let section = '';
  const listed = entries.map((entry): ModelListEntry => {
    if (entry.kind === 'heading') {
      section = entry.key;
      return entry;
    }
    const { model } = entry;
    return toRow(model, section === 'pinned' ? namedLabel(model) : model.name, pins);
  });
  return [AUTO_ROW, ...(isListed ? [] : [toRow(current, current.name, pins)]), ...listed];
}
