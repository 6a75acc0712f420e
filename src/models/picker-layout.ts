import type { ModelEntry } from './catalog';
import type { SubscriptionGroup } from './subscriptions';

/** The models that a picker offers, by section. */
export interface PickerLayout {
  pinned: readonly ModelEntry[];
  groups: readonly SubscriptionGroup[];
  /** They answer in words. */
  writers: readonly ModelEntry[];
  /** They make pictures. */
  painters: readonly ModelEntry[];
}

interface Sources {
  catalog: readonly ModelEntry[];
  groups: readonly SubscriptionGroup[];
  pinned: ReadonlySet<string>;
  /** The key of the chosen model. */
  picked: string;
}

export function layoutPicker({ catalog, groups, pinned, picked }: Sources): PickerLayout {
  const isPinned = ({ key }: ModelEntry) => pinned.has(key);
  const isLoose = (model: ModelEntry) => !isPinned(model);
  const current = catalog.filter(({ legacy }) => !legacy);
  // Of the older generations only the one that the person still uses is listed.
  const kept = catalog.filter(({ key, legacy }) => legacy && key === picked);
  const loose = [...current.filter(isLoose), ...kept];
  return {
    pinned: [...groups.flatMap(({ models }) => models), ...current].filter(isPinned),
    groups: groups
      .map((group) => ({ ...group, models: group.models.filter(isLoose) }))
      .filter(({ models }) => models.length > 0),
    writers: loose.filter(({ image }) => !image),
    painters: loose.filter(({ image }) => image),
  };
}

export const layoutModels = ({ pinned, groups, writers, painters }: PickerLayout): ModelEntry[] => [
  ...pinned,
  ...groups.flatMap(({ models }) => models),
  ...writers,
  ...painters,
];

export interface PickerHeading {
  kind: 'heading';
  key: string;
  title: string;
}

interface PickerModel {
  kind: 'model';
  key: string;
  model: ModelEntry;
}

type PickerEntry = PickerHeading | PickerModel;

/** With more writers than this, each maker's stand under a heading of their own. */
const MOST_TOGETHER = 10;

export function pickerEntries({ pinned, groups, writers, painters }: PickerLayout): PickerEntry[] {
  const above = [
    ...section('pinned', 'Pinned', pinned),
    ...groups.flatMap(({ id, name, models }) => section(`plan:${id}`, name, models)),
  ];
  return [...above, ...writerEntries(writers, above.length > 0), ...section('images', 'Image models', painters)];
}

function section(key: string, title: string, models: readonly ModelEntry[]): PickerEntry[] {
  return models.length > 0 ? [{ kind: 'heading', key, title }, ...models.map(toRow)] : [];
}

const toRow = (model: ModelEntry): PickerModel => ({ kind: 'model', key: model.key, model });

function writerEntries(writers: readonly ModelEntry[], isAfterOthers: boolean): PickerEntry[] {
  if (writers.length <= MOST_TOGETHER) return isAfterOthers ? section('all', 'All models', writers) : writers.map(toRow);
  const makers = new Set(writers.map(({ provider }) => provider));
  return [...makers].flatMap((maker) =>
    section(
      `maker:${maker}`,
      maker,
      writers.filter(({ provider }) => provider === maker),
    ),
  );
}
