import type { ChosenModel } from '@/foundation/backend/message-parts';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createPref, personal } from '@/foundation/prefs';

import { isCatalogKey, type ModelEntry } from './catalog';
import { isLevelWord, levelFor, NO_THINKING } from './levels';
import { isSubscriptionKey, missingSubscriptionModel, type SubscriptionGroup } from './subscriptions';

export const AUTO_KEY = 'Auto';

/** The service's own kinds of models. They can be pinned as favourites, and only Auto can be chosen. */
export const V2_TIER_KEYS = [AUTO_KEY, 'Fast', 'Basic', 'Max', 'Image'] as const;

/** The service chooses a model for each message. */
export const AUTO: ModelEntry = {
  key: AUTO_KEY,
  name: 'Auto',
  provider: 'Korvu',
  vision: true,
  files: true,
  thinkingLevels: NO_THINKING,
};

export const chosenModel = personal(createPref(
  'model-choice',
  AUTO_KEY,
  (key) => key === AUTO_KEY || isSubscriptionKey(key) || isCatalogKey(key),
));
export const chosenLevel = personal(createPref('model-reasoning', 'low', isLevelWord));

export const chooseModel = chosenModel.set;
export const chooseLevel = chosenLevel.set;

/** The model that answers, as pickers show it and sends use it. */
export interface ModelChoice {
  /** The person picks models. */
  custom: boolean;
  model: ModelEntry;
  /** The service chooses for each message. */
  auto: boolean;
  /** How much the model thinks, out of `levels`. */
  level: string;
  levels: readonly string[];
  /** The model is in a list, or no list that could still hold it is loading. */
  known: boolean;
  catalog: readonly ModelEntry[];
  groups: readonly SubscriptionGroup[];
}

export const ROUTED: ModelChoice = {
  custom: false,
  model: AUTO,
  auto: true,
  level: 'none',
  levels: NO_THINKING,
  known: true,
  catalog: [],
  groups: [],
};

interface Sources extends Pick<ModelChoice, 'catalog' | 'groups'> {
  key: string;
  level: string;
  catalogLoaded: boolean;
  subscriptionsLoaded: boolean;
}

/** What the stored key and level mean by the lists of models that are there now. */
export function resolveChoice({ key, level, catalog, groups, ...loaded }: Sources): ModelChoice {
  const routed = { ...ROUTED, custom: true, catalog, groups };
  if (key === AUTO_KEY) return routed;

  const listed = isSubscriptionKey(key) ? groups.flatMap(({ models }) => models) : catalog;
  const found = listed.find((model) => model.key === key);
  const model = found ?? (isSubscriptionKey(key) ? missingSubscriptionModel(key) : undefined);
  if (model) {
    const { thinkingLevels: levels } = model;
    const known = found !== undefined || loaded.subscriptionsLoaded;
    return { ...routed, auto: false, model, levels, level: levelFor(model, level), known };
  }

  if (loaded.catalogLoaded || !isCatalogKey(key)) return routed;
  const unnamed = { key, name: key, provider: '', vision: false, files: false, thinkingLevels: NO_THINKING };
  return { ...routed, auto: false, model: unnamed, known: false };
}

let current = ROUTED;
forgetOnSignOut('chosen model', () => void (current = ROUTED));

/** Takes the choice that the person sees as the one for the next send. */
export const noteChoice = (choice: ModelChoice): void => void (current = choice);

export const nextChoice = () => current;

/** The model's part of the options of a send. */
export function sendChoice(): ChosenModel {
  const { auto, model, level } = current;
  if (auto) return { routed: true, model: AUTO_KEY, search: true, thinking: false };
  if (model.image) return { model: model.key, search: false, thinking: false };
  const common = { model: model.key, search: !model.subscription };
  return level === 'none' ? { ...common, thinking: false } : { ...common, thinking: true, effort: level };
}
