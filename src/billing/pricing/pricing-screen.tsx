/*
 * Gathers what the plans page needs and puts it in a scrolling sheet with a close button on top.
 * `useBilling` comes first because its record feeds both the shop, which yields the catalog, the
 * offers and the purchase in progress, and the notice. The catalog then gives the comparison its
 * rows. What is drawn from all this is left to `PricingContent`.
 */
import IconX from '@tabler/icons-react-native/IconX';
import { useMemo } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { GlassIconButton } from '@/controls/glass-icon-button';
import { SheetScrollView } from '@/controls/sheet/sheet-scroll';
import { SoftScrollEdge } from '@/controls/soft-scroll-edge';
import { createThemedStyles } from '@/foundation/theme/theme';
import { size, spacing, typography } from '@/foundation/theme/tokens';

import { leaveSheet } from '../leave-sheet';
import { COMPARISON_COLUMNS, comparisonRows } from '../plans/comparison';
import { usePlanShop } from '../shop/use-plan-shop';
import { useBilling } from '../use-billing';
import { useBoostRibbon } from './boost-ribbon';
import { PricingContent } from './pricing-content';
import { useShopNotice } from './use-shop-notice';

/** Every plan side by side. */
export function PricingScreen() {
  const styles = useStyles();
  // The bottom inset is added to the padding, so the last line can be scrolled clear of the
  // system's bar.
  const insets = useSafeAreaInsets();
  const billing = useBilling();
  // The shop and the notice read the same record, so both speak of the same billing state.
  const { catalog, offers, busyId, buy } = usePlanShop(billing);
  // Keeps one object while the catalog is the same, so a change of `busyId` doesn't build the rows
  // again.
  const comparison = useMemo(() => ({ columns: COMPARISON_COLUMNS, rows: comparisonRows(catalog) }), [catalog]);
  // Two hooks are called within the props below. They count in React's hook order like those
  // above, so nothing may return before this point and `PricingContent` must not become
  // conditional.
  return (
    <View style={styles.screen}>
      <SheetScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, { paddingBottom: insets.bottom + spacing.xl }]}
      >
        <View style={styles.heading}>
          <Text role="heading" aria-level={1} style={styles.title}>
            Plans
          </Text>
          <Text style={styles.line}>Every paid plan has every feature. Higher plans have more usage.</Text>
        </View>
        <PricingContent
          offers={offers}
          busyId={busyId}
          onBuy={buy}
          ribbon={useBoostRibbon()}
          comparison={comparison}
          notice={useShopNotice(billing)}
        />
      </SheetScrollView>
      <SoftScrollEdge height={spacing.lg} />
      <View style={styles.close}>
        <GlassIconButton sf="xmark" fallback={IconX} label="Close" onPress={leaveSheet} />
      </View>
    </View>
  );
}

/**
 * `close` floats over the scrolling content and takes no room in it. The heading therefore leaves
 * the button's width plus a gap free on the right, or a long line would run beneath it.
 */
const useStyles = createThemedStyles((colors) => ({
  screen: { flex: 1, backgroundColor: colors.sheet },
  content: { gap: spacing.xl, paddingTop: spacing.xl, paddingHorizontal: spacing.lg },
  heading: { gap: spacing.xs, paddingRight: size.barButton + spacing.md },
  title: { ...typography.title, color: colors.foreground },
  line: { ...typography.subtitle, color: colors.foregroundMuted },
  close: { position: 'absolute', top: spacing.lg, right: spacing.lg },
}));
