/*
 * Draws plan badges, the plan lineup, two notices and a boost sheet from fixed data. The page
 * keeps no state: each lineup gets its offers from the catalog, a current plan and, in one
 * section, a scenario for some plans. Callbacks all lead to one empty function, so a press on Buy
 * or Try again gives this page nothing new to draw.
 */
import { View } from 'react-native';

import { BoostSheet } from '@/billing/notices/boost-sheet';
import { FALLBACK_CATALOG } from '@/billing/plans/catalog';
import { buildOffers, type CurrentPlan, type Scenario } from '@/billing/plans/offers';
import { PlanBadge } from '@/billing/plans/plan-badge';
import { PLAN_ORDER } from '@/billing/plans/plan-ids';
import { BoostRibbon } from '@/billing/pricing/boost-ribbon';
import { PlanLineupView } from '@/billing/pricing/plan-lineup-view';
import { ShopNotice } from '@/billing/pricing/shop-notice';

import { Section, Stage } from './stage';

/**
 * Turns a plain record of plan id and scenario into the map that buildOffers takes. With { brenn:
 * 'scheduled', quask: 'renew' } the map has two entries, each repeating its id and carrying a null
 * price; without a record it is empty.
 */
const offers = (current: CurrentPlan, scenarios: Record<string, Scenario> = {}) =>
  buildOffers(
    FALLBACK_CATALOG,
    new Map(Object.entries(scenarios).map(([id, scenario]) => [id, { id, scenario, monthlyPrice: null }])),
    current,
  );

const nothing = () => {};

/** The plans as people meet them, from wherever they stand. */
export default function PlansPage() {
  // slice(1) leaves the first id of PLAN_ORDER without a badge. The first lineup is busy with
  // quask while brenn is the current plan.
  return (
    <Stage>
      <Section title="Badges">
        {PLAN_ORDER.slice(1).map((id) => (
          <PlanBadge key={id} planId={id} height={24} />
        ))}
      </Section>
      <Section title="Moving to Quask" stacked>
        <PlanLineupView offers={offers({ known: true, id: 'brenn' })} busyId="quask" onBuy={nothing} />
      </Section>
      <Section title="A scheduled change, and a plan to renew" stacked>
        <PlanLineupView
          offers={offers({ known: true, id: 'velmar_max' }, { brenn: 'scheduled', quask: 'renew' })}
          busyId={null}
          onBuy={nothing}
        />
      </Section>
      <Section title="Before the plan is known" stacked>
        <PlanLineupView offers={offers({ known: false, waiting: true })} busyId={null} onBuy={nothing} />
      </Section>
      <Section title="Notices" stacked>
        <ShopNotice text="Couldn't load your plan." action={{ label: 'Try again', onPress: nothing }} />
        <BoostRibbon factor="1.5×" label="Limits boosted until Fri 5:00 PM" />
      </Section>
      <Section title="A boost" stacked>
        <View>
          <BoostSheet
            figure="1.25×"
            title="A long headline for a boost that everybody gets this week"
            subtext="Thank you for your patience while we moved house."
            until="Until Mar 14, 5:00 PM"
            timeLeft="2d 4h left"
            remaining={0.01}
            onDone={nothing}
          />
        </View>
      </Section>
    </Stage>
  );
}
