import { useMemo } from 'react';

import { usePaidPlan } from '@/billing/use-billing';

import { useCatalog } from './catalog';
import { allEntries, foundEntries, type ModelListEntry } from './list-entries';
import { AUTO_KEY, type ModelChoice } from './model-choice';
import { useModelFavorites } from './model-favorites';
import { layoutPicker } from './picker-layout';
import { useSubscriptionGroups } from './use-subscriptions';

export interface ModelList {
  entries: readonly ModelListEntry[];
  /** The key of the chosen row. */
  picked: string;
  /** The person's plan leaves the choice to the service. */
  locked: boolean;
  loading: boolean;
  /** What keeps them from being loaded. */
  problem: string | null;
  canPin: boolean;
}

/** The models that the person can choose from. */
export function usePickerModels(picked: string, enabled = true) {
  const isOpen = usePaidPlan() !== false;
  const isAsked = enabled && isOpen;
  const { models: catalog, loaded, problem } = useCatalog(isAsked);
  const { groups } = useSubscriptionGroups(catalog, isAsked);
  const { pinned, loaded: pinsLoaded } = useModelFavorites(isAsked);
  const layout = useMemo(() => layoutPicker({ catalog, groups, pinned, picked }), [catalog, groups, pinned, picked]);
  return { layout, loaded: !isOpen || loaded || catalog.length > 0, problem, pinned, pinsLoaded };
}

/** The models as a list shows them: by section, or those that fit a query. */
export function useModelList(choice: ModelChoice, enabled: boolean, query = ''): ModelList {
  const locked = usePaidPlan() === false;
  const picked = choice.auto ? AUTO_KEY : choice.model.key;
  const current = !choice.auto && choice.known ? choice.model : null;
  const { layout, loaded, problem, pinned, pinsLoaded } = usePickerModels(picked, enabled);
  const entries = useMemo(
    () => (query.trim() ? foundEntries(layout, current, pinned, query) : allEntries(layout, current, pinned)),
    [layout, current, pinned, query],
  );
  return { entries, picked, locked, loading: !loaded, problem, canPin: pinsLoaded && !locked };
}
