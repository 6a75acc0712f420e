import { useLayoutEffect, useMemo } from 'react';

import { usePaidPlan } from '@/billing/use-billing';
import { useStore } from '@/foundation/store';

import { useCatalog } from './catalog';
import { chosenLevel, chosenModel, noteChoice, resolveChoice, ROUTED, type ModelChoice } from './model-choice';
import { useModelMode } from './model-mode';
import { useSubscriptionGroups } from './use-subscriptions';

/** The model choice as it stands, which is also that of the next send. */
export function useModelChoice(): ModelChoice {
  const mode = useModelMode();
  const isFree = usePaidPlan() === false;
  const custom = mode === 'custom' && !isFree;
  const key = useStore(chosenModel);
  const level = useStore(chosenLevel);
  const { models: catalog, loaded: catalogLoaded } = useCatalog(custom);
  const { groups, loaded: subscriptionsLoaded } = useSubscriptionGroups(catalog, custom);

  const choice = useMemo(
    () => (custom ? resolveChoice({ key, level, catalog, groups, catalogLoaded, subscriptionsLoaded }) : ROUTED),
    [custom, key, level, catalog, groups, catalogLoaded, subscriptionsLoaded],
  );
  useLayoutEffect(() => noteChoice(choice), [choice]);
  return choice;
}
