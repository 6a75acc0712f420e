/*
 * Checks the rows of the model picker, both as a full list and as the result of a search. The full
 * list is run through the real layout and then flattened to plain lines, so that the order of
 * rows, their headings and their labels are compared at once. Searches are checked by name, by
 * maker and with a blank query.
 */
import { describe, expect, it } from 'vitest';

import type { ModelEntry } from './catalog';
import { allEntries, foundEntries } from './list-entries';
import { layoutPicker } from './picker-layout';
import { searchModels } from './search-models';
import type { SubscriptionGroup } from './subscriptions';

/**
 * The key supplies the defaults: "Tarn/0" gives the maker "Tarn" and the name "0", which is why
 * bare numbers turn up as labels below.
 */
const model = (key: string, rest: Partial<ModelEntry> = {}): ModelEntry => ({
  key,
  name: key.split('/').at(-1) ?? key,
  provider: key.split('/')[0] ?? '',
  vision: false,
  files: false,
  thinkingLevels: ['none'],
  ...rest,
});

it('finds older models after others, unless they were asked for by name', () => {
  const current = model('acme/model-x', { name: 'Model X', provider: 'Acme' });
  const old = model('acme/old-model', { name: 'Old Model', provider: 'Zinc', legacy: true });
  const names = (query: string) => searchModels([old, current], query).map(({ name }) => name);
  expect(names('model')).toEqual(['Model X', 'Old Model']);
  expect(names('zinc')).toEqual(['Old Model']);
  // A blank query leaves the order as given, so the older model stays in front here.
  expect(names(' ')).toEqual(['Old Model', 'Model X']);
});

describe('the list', () => {
  // Makers alternate, starting with Tarn for place 0, so ten writers are five of each.
  const writers = (count: number) =>
    Array.from({ length: count }, (_, place) => model(`${place % 2 ? 'Moss' : 'Tarn'}/${place}`));
  const painter = model('Kiln/glaze', { image: true });
  const old = model('Moss/old', { legacy: true });
  const plan: SubscriptionGroup = {
    id: 'heron',
    name: 'Heron Plus',
    models: [model('sub:heron:wade', { name: 'Wade', provider: 'Heron Plus', subscription: { provider: 'heron', model: 'wade' } })],
  };

  const show = (catalog: ModelEntry[], pins: string[] = [], picked = 'Auto', groups: SubscriptionGroup[] = []) => {
    const pinned = new Set(pins);
    const layout = layoutPicker({ catalog, groups, pinned, picked });
    const entries = allEntries(layout, null, pinned);
    return entries.map((entry) => (entry.kind === 'heading' ? `# ${entry.title}` : entry.label));
  };

  it('has a heading for each maker when there are many, and none where all are alike', () => {
    expect(show(writers(3))).toEqual(['Auto', '0', '1', '2']);
    // Tarn/0 is the first pin given, yet Wade is expected before it. Wade's label also names its
    // plan, because the same model could be pinned without a subscription.
    expect(show(writers(10), ['Tarn/0', 'sub:heron:wade'], 'Auto', [plan]).slice(0, 5)).toEqual([
      'Auto',
      '# Pinned',
      'Wade · Heron Plus',
      '0',
      '# All models',
    ]);
    expect(show([...writers(11), painter], [], 'Auto', [plan]).filter((line) => line.startsWith('#'))).toEqual([
      '# Heron Plus',
      '# Tarn',
      '# Moss',
      '# Image models',
    ]);
  });

  it('keeps an older model only for who uses it, and never among the pinned', () => {
    // Pinning alone doesn't bring an older model into the list. Once picked it gets a row, but
    // still no "Pinned" heading.
    expect(show([old, painter], ['Moss/old'])).toEqual(['Auto', '# Image models', 'glaze']);
    expect(show([old, painter], ['Moss/old'], 'Moss/old')).toEqual(['Auto', 'old', '# Image models', 'glaze']);
  });

  it('shows a chosen model that no section has, also in a search', () => {
    const layout = layoutPicker({ catalog: writers(2), groups: [], pinned: new Set(), picked: 'Auto' });
    // This key is in neither the catalog nor a group, so the layout can't supply it: the full list
    // puts it right after Auto, and the search adds it to the models it looks through.
    const gone = model('sub:heron:gone', { name: 'Gone' });
    expect(allEntries(layout, gone, new Set()).map(({ key }) => key)).toEqual(['Auto', gone.key, 'Tarn/0', 'Moss/1']);
    expect(foundEntries(layout, gone, new Set(), 'gon').map(({ key }) => key)).toEqual([gone.key]);
    expect(foundEntries(layout, null, new Set(), 'au').map(({ key }) => key)).toEqual(['Auto']);
    expect(foundEntries(layout, null, new Set(), 'zzz')).toEqual([]);
  });
});
