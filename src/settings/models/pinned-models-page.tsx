import { useConvex } from 'convex/react';
import { useDeferredValue, useMemo, useState } from 'react';

import { counted } from '@/foundation/counted';
import { useSteadyCallback } from '@/platform/steady-callback';
import { DisclosureGroup } from '@/kit/disclosure-group';
import { searchable } from '@/kit/modifiers';
import { SettingsPage } from '@/kit/pages/settings-page';
import { StaticRow } from '@/kit/rows/plain-rows';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { ToolbarItem } from '@/kit/toolbar';
import { useCatalog, type ModelEntry } from '@/models/catalog';
import { toggleFavorite, useModelFavorites } from '@/models/model-favorites';
import { searchModels } from '@/models/search-models';
import { useSubscriptionGroups } from '@/models/use-subscriptions';

import { LoadingSection } from '../loading-section';
import { filterModels, isFiltering, NO_FILTER, providersOf } from './model-filter';
import { ModelFilterMenu } from './model-filter-menu';
import { ModelToggleRow } from './model-toggle-row';

const PINNED_NOTE = 'Pinned models are listed first when you pick a model in the composer.';

/** Chooses the models that the composer's picker lists first. */
export default function PinnedModelsPage() {
  const client = useConvex();
  const catalog = useCatalog();
  const { groups } = useSubscriptionGroups(catalog.models);
  const favorites = useModelFavorites();
  const [typed, setTyped] = useState('');
  const [filter, setFilter] = useState(NO_FILTER);
  const [showsLegacy, setShowsLegacy] = useState(false);
  const query = useDeferredValue(typed).trim();

  const all = useMemo(() => [...groups.flatMap(({ models }) => models), ...catalog.models], [groups, catalog.models]);
  const makers = useMemo(() => providersOf(all), [all]);
  const results = useMemo(() => (query ? searchModels(filterModels(all, filter), query) : []), [all, filter, query]);
  const shown = useMemo(() => {
    const listed = filterModels(catalog.models, filter);
    return {
      groups: groups
        .map((group) => ({ ...group, models: filterModels(group.models, filter) }))
        .filter(({ models }) => models.length > 0),
      current: listed.filter(({ legacy }) => !legacy),
      legacy: listed.filter(({ legacy }) => legacy),
    };
  }, [groups, catalog.models, filter]);

  const toggle = useSteadyCallback((model: ModelEntry) => void toggleFavorite(client, model.key));
  const rowsOf = (models: readonly ModelEntry[]) =>
    models.map((model) => (
      <ModelToggleRow
        key={model.key}
        model={model}
        pinned={favorites.pinned.has(model.key)}
        disabled={!favorites.loaded}
        onToggle={toggle}
      />
    ));

  const emptyWords = () => {
    if (query) return results.length === 0 ? `No models match “${query}”.` : null;
    if (shown.groups.length + shown.current.length + shown.legacy.length > 0) return null;
    return isFiltering(filter) ? 'No models match these filters.' : 'No models yet.';
  };
  const content = () => {
    if (!catalog.loaded) return <LoadingSection problem={catalog.problem} />;
    const words = emptyWords();
    if (words) {
      return (
        <Section>
          <StaticRow>{words}</StaticRow>
        </Section>
      );
    }
    if (query) return <Section header={<SectionHeader>Results</SectionHeader>}>{rowsOf(results)}</Section>;
    const { groups: plans, current, legacy } = shown;
    return (
      <>
        {plans.map(({ id, name, models }, index) => (
          <Section
            key={id}
            header={<SectionHeader>{name}</SectionHeader>}
            footer={index === plans.length - 1 && current.length === 0 && <SectionFooter>{PINNED_NOTE}</SectionFooter>}
          >
            {rowsOf(models)}
          </Section>
        ))}
        {current.length > 0 && (
          <Section
            header={plans.length > 0 && <SectionHeader>Korvu models</SectionHeader>}
            footer={<SectionFooter>{PINNED_NOTE}</SectionFooter>}
          >
            {rowsOf(current)}
          </Section>
        )}
        {legacy.length > 0 && (
          <Section>
            <DisclosureGroup
              label={counted(legacy.length, 'legacy model')}
              isExpanded={showsLegacy}
              onIsExpandedChange={setShowsLegacy}
            >
              {rowsOf(legacy)}
            </DisclosureGroup>
          </Section>
        )}
      </>
    );
  };

  return (
    <SettingsPage
      title="Show in model picker"
      modifiers={[searchable(undefined, { prompt: 'Search models', onChange: setTyped })]}
    >
      <ToolbarItem placement="topBarTrailing">
        <ModelFilterMenu providers={makers} filter={filter} onChange={setFilter} />
      </ToolbarItem>
      {content()}
    </SettingsPage>
  );
}
