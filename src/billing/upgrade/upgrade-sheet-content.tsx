import { Text, View } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { PlanLineupView, type PlanLineupProps } from '../pricing/plan-lineup-view';
import { ShopNotice, type Notice } from '../pricing/shop-notice';
import { LinkRow } from './link-row';
import { PaidBenefits } from './paid-benefits';

interface UpgradeSheetContentProps extends PlanLineupProps {
  title: string;
  line: string;
  benefits: readonly string[];
  notice: Notice | null;
  onCompare: () => void;
}

const TEXT_SCALE = { maxFontSizeMultiplier: 1.3 };

export function UpgradeSheetContent({
  title,
  line,
  benefits,
  notice,
  onCompare,
  ...lineup
}: UpgradeSheetContentProps) {
  const styles = useStyles();
  return (
    <View style={styles.content}>
      <View style={styles.heading}>
        <Text role="heading" aria-level={1} {...TEXT_SCALE} style={styles.title}>
          {title}
        </Text>
        <Text {...TEXT_SCALE} style={styles.line}>
          {line}
        </Text>
      </View>
      {notice && <ShopNotice {...notice} />}
      <PlanLineupView {...lineup} />
      <PaidBenefits benefits={benefits} />
      <View style={styles.foot}>
        <LinkRow label="Compare plans" accessibilityHint="Opens the full pricing." onPress={onCompare} />
        <Text {...TEXT_SCALE} style={styles.note}>
          Billed monthly. Switch or cancel anytime.
        </Text>
      </View>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  content: { gap: spacing.lg },
  heading: { gap: spacing.xs },
  title: { fontSize: 22, lineHeight: 28, fontWeight: '700', letterSpacing: -0.3, color: colors.foreground },
  line: { ...typography.subtitle, color: colors.foregroundMuted },
  foot: { gap: spacing.sm },
  note: { ...typography.caption, textAlign: 'center', color: colors.foregroundMuted },
}));
