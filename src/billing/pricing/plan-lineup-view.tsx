/*
 * Sorts the offers with `planLineupOf` and lays the result out: the main cards in a row, the
 * Velmar card below them, then a line about cancelling. Each part is left out when the lineup has
 * nothing for it. `busyId` and `onBuy` pass through unchanged, and every card compares the id for
 * itself.
 */
import { useMemo } from 'react';
import { Text, View } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { planLineupOf } from '../plans/lineup';
import type { Offer } from '../plans/offers';
import { MainPlanCard } from './main-plan-card';
import { VelmarCard } from './velmar-card';

export interface PlanLineupProps {
  offers: readonly Offer[];
  /** The plan that the person is moving to. */
  busyId: string | null;
  onBuy: (offer: Offer) => void;
}

/** The paid plans on their cards. */
export function PlanLineupView({ offers, busyId, onBuy }: PlanLineupProps) {
  const styles = useStyles();
  // Depends on the array's identity: a change of `busyId` alone does not sort again, but a fresh
  // array on each render would.
  const { main, featuredId, velmar, velmarDefault, tolviByCancelling } = useMemo(() => planLineupOf(offers), [offers]);
  return (
    <View style={styles.lineup}>
      {main.length > 0 && (
        <View style={styles.main}>
          {main.map((offer) => (
            <MainPlanCard key={offer.id} offer={offer} featured={offer.id === featuredId} busyId={busyId} onBuy={onBuy} />
          ))}
        </View>
      )}
      {velmar && <VelmarCard velmar={velmar} initial={velmarDefault} busyId={busyId} onBuy={onBuy} />}
      {tolviByCancelling && (
        <Text maxFontSizeMultiplier={1.3} style={styles.cancel}>
          To switch to Tolvi, cancel your plan.
        </Text>
      )}
    </View>
  );
}

/**
 * `stretch` gives the main cards one height, which their feet need to line up the buttons.
 */
const useStyles = createThemedStyles((colors) => ({
  lineup: { gap: spacing.sm },
  main: { flexDirection: 'row', alignItems: 'stretch', gap: spacing.sm },
  cancel: { ...typography.caption, textAlign: 'center', color: colors.foregroundMuted },
}));
