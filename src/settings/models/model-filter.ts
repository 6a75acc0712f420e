import type { ModelEntry } from '@/models/catalog';

const thinks = ({ thinkingLevels }: ModelEntry) => thinkingLevels.some((level) => level !== 'none');

/** What one can ask of a model. */
export const CAPABILITY_FILTERS = [
  { key: 'vision', label: 'Vision', fits: (model: ModelEntry) => model.vision },
  { key: 'files', label: 'Files', fits: (model: ModelEntry) => model.files },
  { key: 'thinking', label: 'Thinking', fits: thinks },
  { key: 'images', label: 'Image generation', fits: (model: ModelEntry) => model.image === true },
] as const;

type Capability = (typeof CAPABILITY_FILTERS)[number]['key'];

export interface ModelFilter {
  /** The maker's name, or null for anyone's models. */
  provider: string | null;
  /** A model must have all of them. */
  capabilities: ReadonlySet<Capability>;
}

export const NO_FILTER: ModelFilter = { provider: null, capabilities: new Set() };

export const isFiltering = ({ provider, capabilities }: ModelFilter) => provider !== null || capabilities.size > 0;

export function filterModels(models: readonly ModelEntry[], { provider, capabilities }: ModelFilter): ModelEntry[] {
  const wanted = CAPABILITY_FILTERS.filter(({ key }) => capabilities.has(key));
  return models.filter(
    (model) => (provider === null || model.provider === provider) && wanted.every(({ fits }) => fits(model)),
  );
}

export const providersOf = (models: readonly ModelEntry[]) => [...new Set(models.map(({ provider }) => provider))];

/** What a model can do, such as "Vision · files · thinking". */
export function capabilityBlurb(model: ModelEntry): string {
  const words = [
    model.image && 'image generation',
    model.vision && 'vision',
    model.files && 'files',
    thinks(model) && 'thinking',
  ].filter((word) => typeof word === 'string');
  const blurb = words.join(' · ') || 'text only';
  return blurb.charAt(0).toUpperCase() + blurb.slice(1);
}
