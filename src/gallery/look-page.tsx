/*
 * Lets the accent, wallpaper, frost and blur be changed while the result is on screen. The page
 * keeps no state of its own: a press calls one of the choose functions, and the marks follow from
 * what the hooks read back.
 */
import { Text, View } from 'react-native';

import { FrostPane } from '@/controls/frost';
import { ACCENT_OPTIONS, useAccent } from '@/foundation/look/accent';
import { chooseAccent, chooseBackground, chooseFrost, chooseFullBlur } from '@/foundation/look/account-look';
import { usePictureLight } from '@/foundation/look/picture-light';
import { BACKGROUND_PRESETS, DEFAULT_FROST, frostPref, useWallpaper } from '@/foundation/look/wallpaper';
import { useStore } from '@/foundation/store';
import { createThemedStyles } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';

import { Choice } from './choice';
import { Section, Stage } from './stage';

/**
 * The values double as React keys, so DEFAULT_FROST must differ from the other four. A choice is
 * marked on exact equality, so a stored frost outside this list marks none. The label is a
 * percentage: 0.25 reads as "25%".
 */
const FROSTS = [0, 0.25, 0.5, DEFAULT_FROST, 1];

/** Everything that makes up the look. Each wallpaper brings back what went with it. */
export default function LookPage() {
  const styles = useStyles();
  // Empty when no wallpaper is set, which marks 'None' and hides the 'Picture' section. A preset
  // is recognised by a key of the form preset:id; a wallpaper with another key marks no preset,
  // yet still gets its blur choices.
  const wallpaper = useWallpaper();
  const accent = useAccent();
  const frost = useStore(frostPref);
  // Hooks must run on each draw, so without a wallpaper this one is called with null rather than
  // skipped.
  const light = usePictureLight(wallpaper?.key ?? null);

  // FrostPane comes first in the pane because React Native draws later siblings over earlier ones.
  return (
    <Stage bare>
      <View style={styles.pane}>
        <FrostPane radius={radius.panel} />
        <Section title="Accent">
          {ACCENT_OPTIONS.map(({ value, label }) => (
            <Choice key={value} label={label} chosen={value === accent} onPress={() => chooseAccent(value)} />
          ))}
        </Section>
        <Section title="Wallpaper">
          <Choice label="None" chosen={!wallpaper} onPress={() => chooseBackground(null)} />
          {BACKGROUND_PRESETS.map(({ id, label }) => (
            <Choice
              key={id}
              label={label}
              chosen={wallpaper?.key === `preset:${id}`}
              onPress={() => chooseBackground({ kind: 'preset', id })}
            />
          ))}
        </Section>
        <Section title="Frost">
          {FROSTS.map((value) => (
            <Choice key={value} label={`${100 * value}%`} chosen={value === frost} onPress={() => chooseFrost(value)} />
          ))}
        </Section>
        {wallpaper && (
          <Section title="Picture">
            <Choice label="Sharp" chosen={!wallpaper.fullBlur} onPress={() => chooseFullBlur(false)} />
            <Choice label="Blurred" chosen={wallpaper.fullBlur} onPress={() => chooseFullBlur(true)} />
          </Section>
        )}
        {light && <Text style={styles.light}>{JSON.stringify(light)}</Text>}
      </View>
    </Stage>
  );
}

const useStyles = createThemedStyles((colors) => ({
  pane: { padding: spacing.md, gap: spacing.lg },
  light: { ...typography.caption, color: colors.foregroundMuted },
}));
