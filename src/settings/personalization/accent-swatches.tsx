import IconColorPicker from '@tabler/icons-react-native/IconColorPicker';
import IconSparkles from '@tabler/icons-react-native/IconSparkles';
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/foundation/icon';
import {
  ACCENT_OPTIONS,
  accentOption,
  customAccentPref,
  palettePref,
  resolveAccent,
  type Accent,
} from '@/foundation/look/accent';
import { useStore } from '@/foundation/store';
import { tellingGround } from '@/foundation/telling-ground';
import { palettes } from '@/foundation/theme/palettes';
import { useTheme } from '@/foundation/theme/theme';

import { ChoiceSpot } from './choice-spot';
import { HostedRow } from './hosted-row';

const SPOT = 40;
const DOT = 30;
const GAP = 6;

/** What tells apart the two that show a colour of others. */
const SYMBOLS = new Map<Accent, { sf: 'sparkles' | 'eyedropper'; fallback: typeof IconSparkles }>([
  ['auto', { sf: 'sparkles', fallback: IconSparkles }],
  ['custom', { sf: 'eyedropper', fallback: IconColorPicker }],
]);

function heightFor(width: number) {
  const perRow = Math.max(1, Math.floor((width + GAP) / (SPOT + GAP)));
  const rows = Math.ceil(ACCENT_OPTIONS.length / perRow);
  return rows * SPOT + (rows - 1) * GAP + 8;
}

export function AccentSwatches({ value, onChange }: { value: Accent; onChange: (accent: Accent) => void }) {
  const { scheme, colors } = useTheme();
  const palette = useStore(palettePref);
  const customAccent = useStore(customAccentPref);

  const inkOf = (accent: Accent) => {
    const { ink } = accentOption(resolveAccent(accent, palette, customAccent));
    return ink?.[scheme] ?? { primary: palettes[scheme].primary, foreground: palettes[scheme].primaryForeground };
  };
  return (
    <HostedRow heightFor={heightFor}>
      {() => (
        <View role="radiogroup" aria-label="Accent" style={styles.spots}>
          {ACCENT_OPTIONS.map(({ value: accent, label }) => {
            const { primary, foreground } = inkOf(accent);
            const selected = accent === value;
            const symbol = SYMBOLS.get(accent);
            const ground = symbol ? { backgroundColor: primary } : tellingGround(primary);
            return (
              <ChoiceSpot
                key={accent}
                label={label}
                selected={selected}
                scaleTo={0.9}
                onPress={() => onChange(accent)}
                style={[styles.spot, selected && { borderWidth: 2, borderColor: primary }]}
              >
                <View style={[styles.dot, ground, !selected && [styles.rim, { borderColor: colors.border }]]}>
                  {symbol && <Icon {...symbol} size={14} weight="semibold" color={foreground} />}
                </View>
              </ChoiceSpot>
            );
          })}
        </View>
      )}
    </HostedRow>
  );
}

const styles = StyleSheet.create({
  spots: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP, paddingVertical: 4 },
  spot: { width: SPOT, height: SPOT, borderRadius: SPOT / 2, alignItems: 'center', justifyContent: 'center' },
  dot: { width: DOT, height: DOT, borderRadius: DOT / 2, alignItems: 'center', justifyContent: 'center' },
  rim: { borderWidth: StyleSheet.hairlineWidth },
});
