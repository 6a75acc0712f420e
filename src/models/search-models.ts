import { scoreSearchable, searchable, type Searchable } from '@/foundation/score-text';

import type { ModelEntry } from './catalog';

/** What of a model is searched, and how much each text counts. */
type Fields = readonly (readonly [text: Searchable, weight: number])[];

const ONE_TEXT = 95;
/** Older generations come after what fits no better. */
const LEGACY = 25;

/** Made once for each model: a search runs with every key. */
const known = new WeakMap<ModelEntry, Fields>();

function fieldsOf(model: ModelEntry): Fields {
  let fields = known.get(model);
  if (!fields) {
    fields = (
      [
        [model.name, 1],
        [model.fullName, 0.98],
        [model.subscription?.model ?? model.key, 0.75],
        [model.provider, 0.75],
      ] as const
    ).flatMap(([text, weight]) => (text ? [[searchable(text), weight] as const] : []));
    known.set(model, fields);
  }
  return fields;
}

function scoreModel(model: ModelEntry, query: Searchable): number {
  let best = 0;
  let isExact = false;
  for (const [text, weight] of fieldsOf(model)) {
    const score = scoreSearchable(text, query);
    isExact ||= score >= ONE_TEXT;
    best = Math.max(best, score * weight);
  }
  return best > 0 && model.legacy && !isExact ? Math.max(1, best - LEGACY) : best;
}

/** The models that fit a query, the best first. Without one all of them, as they are. */
export function searchModels(models: readonly ModelEntry[], query: string): ModelEntry[] {
  const wanted = searchable(query);
  if (!query.trim()) return [...models];
  return models
    .map((model) => ({ model, score: scoreModel(model, wanted) }))
    .filter(({ score }) => score > 0)
    .sort((one, other) => other.score - one.score)
    .map(({ model }) => model);
}
