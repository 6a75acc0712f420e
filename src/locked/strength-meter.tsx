import { Text, View } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useDerivedValue,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';

import { clamp } from '@/foundation/clamp';
import { duration, ease } from '@/foundation/motion';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { MAX_TEXT_SCALE } from './lock-parts';
import { ratePassword } from './password-rating';

const BARS = [0, 1, 2, 3];
const UNLIT = 0.15;

/** Rates a password while it is typed. */
export function StrengthMeter({ password }: { password: string }) {
  const styles = useStyles();
  const { score, label, hint } = ratePassword(password);
  const isEmpty = password === '';
  const level = isEmpty ? 0 : score + 1;
  const lit = useDerivedValue(() => withTiming(level, { duration: duration.fast, easing: ease }));
  return (
    <View accessible style={styles.meter}>
      <View style={styles.bars}>
        {BARS.map((index) => (
          <Bar key={index} index={index} lit={lit} />
        ))}
      </View>
      <View style={styles.words}>
        <Text maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.label}>
          {isEmpty ? '' : label}
        </Text>
        <Text numberOfLines={1} maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.hint}>
          {isEmpty ? '' : hint}
        </Text>
      </View>
    </View>
  );
}

function Bar({ index, lit }: { index: number; lit: SharedValue<number> }) {
  const styles = useStyles();
  const lighting = useAnimatedStyle(() => ({ opacity: UNLIT + (1 - UNLIT) * clamp(lit.get() - index) }));
  return <Animated.View style={[styles.bar, lighting]} />;
}

const useStyles = createThemedStyles((colors) => ({
  meter: { gap: spacing.xs + 2, paddingHorizontal: spacing.xs },
  bars: { flexDirection: 'row', gap: spacing.xs },
  bar: { flex: 1, height: 4, borderRadius: 2, backgroundColor: colors.foreground },
  words: { minHeight: 18, flexDirection: 'row', justifyContent: 'space-between', gap: spacing.sm },
  label: { ...typography.footnote, fontWeight: '500', color: colors.foregroundSoft },
  hint: { ...typography.footnote, flexShrink: 1, textAlign: 'right', color: colors.foregroundMuted },
}));
