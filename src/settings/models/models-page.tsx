import { useMemo } from 'react';

import { usePaidPlan } from '@/billing/use-billing';
import { detent } from '@/foundation/haptics';
import { labelsHidden, pickerStyle, tag } from '@/kit/modifiers';
import { PLANS_ROUTE } from '@/kit/pages/routes';
import { useSettingsNav } from '@/kit/pages/settings-nav';
import { SettingsPage } from '@/kit/pages/settings-page';
import { Picker } from '@/kit/picker';
import { useBareRow } from '@/kit/rows/bare-row';
import { NavRow } from '@/kit/rows/nav-row';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { Text } from '@/kit/text';
import { useCatalog } from '@/models/catalog';
import { levelName } from '@/models/levels';
import { AUTO_KEY, chooseLevel, chooseModel, type ModelChoice } from '@/models/model-choice';
import { useModelFavorites } from '@/models/model-favorites';
import { useChooseMode, useModelMode, type ModelMode } from '@/models/model-mode';
import { layoutModels, layoutPicker } from '@/models/picker-layout';
import { useModelChoice } from '@/models/use-model-choice';
import { useSubscriptionGroups } from '@/models/use-subscriptions';
import { showAlert } from '@/platform/alert';

import { ComesAfter } from '../comes-after';
import { formatCount } from '../count-of';
import { MODEL_ROUTES } from './model-routes';
import { SubscriptionsSection } from './subscriptions-section';

const MODES: Readonly<Record<ModelMode, { label: string; note: string }>> = {
  auto: { label: 'Auto', note: 'Korvu picks the model for each thread, and how hard it thinks.' },
  custom: { label: 'Custom', note: 'You pick the model. Its mark sits in the composer: tap it to change.' },
};

/** Who picks the model that answers, and out of which. */
export default function ModelsPage() {
  const choice = useModelChoice();
  const catalog = useCatalog();
  const { groups, loaded: areKnown } = useSubscriptionGroups(catalog.models);
  const { pinned, loaded } = useModelFavorites();
  const all = [...groups.flatMap(({ models }) => models), ...catalog.models];
  const isEmpty = catalog.loaded && all.length === 0;
  return (
    <SettingsPage title="Models">
      <ModeSection isCustom={choice.custom} isEmpty={isEmpty} />
      {choice.custom && <ModelSection choice={choice} pinned={pinned} />}
      <ComesAfter loaded={areKnown && catalog.loaded}>
        <SubscriptionsSection />
        <Section>
          <NavRow
            value={MODEL_ROUTES.pinned}
            title="Show in model picker"
            detail={loaded ? formatCount(all.filter(({ key }) => pinned.has(key)).length) : undefined}
          />
        </Section>
      </ComesAfter>
    </SettingsPage>
  );
}

/** `isEmpty`: there is no model to pick. */
function ModeSection({ isCustom, isEmpty }: { isCustom: boolean; isEmpty: boolean }) {
  const { push } = useSettingsNav();
  const bareRow = useBareRow();
  const mode = useModelMode();
  const paid = usePaidPlan();
  const chooseMode = useChooseMode();

  const choose = (wanted: ModelMode) => {
    if (wanted === 'custom' && paid === false) {
      showAlert('Custom needs a paid plan', 'On the free plan, Korvu picks the model for you.', [
        { text: 'Not now', style: 'cancel' },
        { text: 'See plans', onPress: () => push(PLANS_ROUTE) },
      ]);
    } else if (wanted === 'custom' && isEmpty) {
      showAlert('No models to pick from', 'No models have been added yet.');
    } else {
      detent();
      void chooseMode(wanted);
    }
  };
  return (
    <Section
      header={<SectionHeader>Mode</SectionHeader>}
      footer={<SectionFooter>{MODES[isCustom ? 'custom' : 'auto'].note}</SectionFooter>}
    >
      <Picker
        label="Mode"
        selection={isCustom ? mode : 'auto'}
        onSelectionChange={choose}
        modifiers={[pickerStyle('segmented'), labelsHidden(), ...bareRow]}
      >
        {(['auto', 'custom'] as const).map((each) => (
          <Text key={each} modifiers={[tag(each)]}>
            {MODES[each].label}
          </Text>
        ))}
      </Picker>
    </Section>
  );
}

const option = (key: string, label: string) => (
  <Text key={key} modifiers={[tag(key)]}>
    {label}
  </Text>
);

function ModelSection({ choice, pinned }: { choice: ModelChoice; pinned: ReadonlySet<string> }) {
  const { catalog, groups, model, auto, level, levels } = choice;
  const picked = auto ? AUTO_KEY : model.key;
  const layout = useMemo(() => layoutPicker({ catalog, groups, pinned, picked }), [catalog, groups, pinned, picked]);
  const isListed = auto || layoutModels(layout).some(({ key }) => key === picked);
  return (
    <Section>
      <Picker label="Model" selection={picked} onSelectionChange={chooseModel}>
        {option(AUTO_KEY, 'Auto')}
        {!isListed && option(picked, model.name)}
        {layout.pinned.map(({ key, name }) => option(key, name))}
        {layout.groups.flatMap((group) => group.models.map(({ key, name }) => option(key, `${name} · ${group.name}`)))}
        {[...layout.writers, ...layout.painters].map(({ key, name }) => option(key, name))}
      </Picker>
      {levels.length > 1 && (
        <Picker label="Thinking" selection={level} onSelectionChange={chooseLevel}>
          {levels.map((each) => option(each, levelName(each)))}
        </Picker>
      )}
    </Section>
  );
}
