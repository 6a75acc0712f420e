/*
 * Lays out one row from a finished strip view: a glyph or chip, the words with a meter below them,
 * and an upgrade button. It decides nothing about limits itself; whatever the view holds as null
 * is left out. A press on the button hands the reason from the view's action back to the owner.
 */
import IconHourglassFilled from '@tabler/icons-react-native/IconHourglassFilled';
import IconSparklesFilled from '@tabler/icons-react-native/IconSparklesFilled';
import { Pressable, Text, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { BoostChip } from '@/billing/boost-chip';
import { UsageMeter } from '@/billing/usage-meter';
import { Icon } from '@/foundation/icon';
import { usePress } from '@/foundation/press';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { saidAs } from '@/platform/said-as';

import { TRAY_INSET } from '../metrics';
import type { StripView } from './strip-view';

interface Props {
  view: StripView;
  onUpgrade: (reason: string) => void;
}

/**
 * Text follows the system's font size up to 1.3 times, in the line and in the button alike, so
 * that the row stays compact.
 */
const SCALE = { maxFontSizeMultiplier: 1.3 };

/**
 * The meter is compared with null rather than tested for truth, because 0 is a real value and must
 * still draw an empty meter. The glyph is hidden from assistive technology when it has no label;
 * with one, it is announced by that label.
 */
export function LimitStrip({ view: { line, detail, meter, glyph, glyphLabel, chip, action }, onUpgrade }: Props) {
  const styles = useStyles();
  return (
    <View style={styles.strip}>
      {glyph && (
        <View
          {...(glyphLabel !== null && saidAs(glyphLabel))}
          aria-hidden={glyphLabel === null}
          style={styles.glyph}
        >
          {glyph === 'boost' ? (
            <Icon sf="sparkles" fallback={IconSparklesFilled} size={14} ink="foregroundMuted" />
          ) : (
            <Icon sf="hourglass" fallback={IconHourglassFilled} size={14} ink="foregroundMuted" />
          )}
        </View>
      )}
      {chip && <BoostChip label={chip} />}
      <View style={styles.words}>
        <Text numberOfLines={2} {...SCALE} style={styles.line}>
          {line}
          {detail && <Text style={styles.detail}> · {detail}</Text>}
        </Text>
        {meter !== null && <UsageMeter usedPct={meter} style={styles.meter} />}
      </View>
      {action && <UpgradeButton isPrimary={action.emphasis === 'primary'} onPress={() => onUpgrade(action.reason)} />}
    </View>
  );
}

/**
 * The pill style comes after the plain one in the array, so a primary button takes its wider
 * padding from there. A secondary button is bare text of the same least height.
 */
function UpgradeButton({ isPrimary, onPress }: { isPrimary: boolean; onPress: () => void }) {
  const styles = useStyles();
  const { handlers, scaleStyle, tapped } = usePress({ scaleTo: 0.95 });
  return (
    <Animated.View style={scaleStyle}>
      <Pressable
        {...handlers}
        role="button"
        hitSlop={{ top: 9, bottom: 9, left: 6, right: 6 }}
        onPress={() => {
          tapped();
          onPress();
        }}
        style={[styles.button, isPrimary && styles.pill]}
      >
        <Text numberOfLines={1} {...SCALE} style={[styles.label, isPrimary && styles.pillLabel]}>
          Upgrade
        </Text>
      </Pressable>
    </Animated.View>
  );
}

/**
 * With the hitSlop of 9 above and below, a button of this height can be touched over 44. Half of
 * it rounds the ends of the pill.
 */
const BUTTON = 26;

/**
 * The strip's least height is its top padding plus the button's height, so the row keeps that room
 * when no button is offered. The glyph sits at the top rather than the centre, to stay beside the
 * first line when the words wrap or a meter follows.
 */
const useStyles = createThemedStyles((colors) => ({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: TRAY_INSET - 2 + BUTTON,
    paddingTop: TRAY_INSET - 2,
    paddingLeft: TRAY_INSET + spacing.xs,
    paddingRight: spacing.sm,
  },
  glyph: { alignSelf: 'flex-start', marginTop: 2 },
  words: { flex: 1 },
  line: { ...typography.footnote, color: colors.foregroundSoft },
  detail: { color: colors.foregroundMuted },
  meter: { marginTop: 5 },
  button: { minHeight: BUTTON, paddingHorizontal: spacing.xs, justifyContent: 'center' },
  pill: { paddingHorizontal: spacing.md, borderRadius: BUTTON / 2, backgroundColor: colors.primary },
  label: { ...typography.footnote, fontWeight: '600', color: colors.foreground },
  pillLabel: { color: colors.primaryForeground },
}));
