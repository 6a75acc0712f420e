/*
 * Stacks the parts of the plans page: the ribbon, the notice, the cards, and the comparison with
 * its small print. It fetches nothing and keeps no state; everything comes in as props and is
 * spread onto the part that uses it.
 */
import { Text, View } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import type { ComparisonRow } from '../plans/comparison';
import { BoostRibbon, type Ribbon } from './boost-ribbon';
import { ComparisonTable } from './comparison-table';
import { PlanLineupView, type PlanLineupProps } from './plan-lineup-view';
import { ShopNotice, type Notice } from './shop-notice';

/**
 * Takes in the lineup's props so that the rest of the props can go to `PlanLineupView` whole; a
 * prop added there passes through without a change here.
 */
interface PricingContentProps extends PlanLineupProps {
  ribbon: Ribbon | null;
  /**
   * The names match the table's props, since the object is spread onto it.
   */
  comparison: { columns: readonly string[]; rows: readonly ComparisonRow[] };
  /**
   * Null draws nothing and so leaves no gap; the cards stay visible below a notice.
   */
  notice: Notice | null;
}

/** All plans with what they include. */
export function PricingContent({ ribbon, comparison, notice, ...lineup }: PricingContentProps) {
  const styles = useStyles();
  return (
    <View style={styles.content}>
      {ribbon && <BoostRibbon {...ribbon} />}
      {notice && <ShopNotice {...notice} />}
      <PlanLineupView {...lineup} />
      <View style={styles.section}>
        <Text role="heading" aria-level={2} style={styles.heading}>
          {"What's included"}
        </Text>
        <ComparisonTable {...comparison} />
        <Text style={styles.note}>Usage is compared with Brenn. Billed monthly. Switch or cancel anytime.</Text>
      </View>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  content: { gap: spacing.lg },
  section: { gap: spacing.md },
  heading: { ...typography.headline, marginTop: spacing.sm, color: colors.foreground },
  note: { ...typography.caption, color: colors.foregroundMuted },
}));
