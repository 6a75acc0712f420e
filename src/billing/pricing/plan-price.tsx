/*
 * Splits a price into a large figure and a small period set on one baseline. `saidAs` gets the
 * offer's whole price label, so the spoken words don't depend on that split.
 */
import { StyleSheet, Text, View } from 'react-native';

import { serif, typography } from '@/foundation/theme/tokens';
import { FittingText } from '@/platform/fitting-text';
import { saidAs } from '@/platform/said-as';

import { pricePartsOf, type Offer } from '../plans/offers';

interface PlanPriceProps {
  offer: Offer;
  /** Of the figure. */
  fontSize: number;
  color: string;
  mutedColor: string;
}

/** What a plan costs, the figure large. */
export function PlanPrice({ offer, fontSize, color, mutedColor }: PlanPriceProps) {
  // `per` may be empty, and then the figure stands alone.
  const { figure, per } = pricePartsOf(offer.priceUsd);
  return (
    <View {...saidAs(offer.priceLabel)} style={styles.price}>
      <FittingText least={0.6} maxFontSizeMultiplier={1.2} style={[styles.figure, { fontSize, color }]}>
        {figure}
      </FittingText>
      {per && (
        <Text maxFontSizeMultiplier={1.2} style={[typography.caption, { color: mutedColor }]}>
          {per}
        </Text>
      )}
    </View>
  );
}

/**
 * Only the figure can shrink; in a tight card it gives way while the period keeps its width.
 */
const styles = StyleSheet.create({
  price: { flexDirection: 'row', alignItems: 'baseline', gap: 1 },
  figure: { flexShrink: 1, fontFamily: serif, fontWeight: '700' },
});
