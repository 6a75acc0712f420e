import IconArrowUp from '@tabler/icons-react-native/IconArrowUp';
import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconChevronDown from '@tabler/icons-react-native/IconChevronDown';
import IconCopy from '@tabler/icons-react-native/IconCopy';
import { Image } from 'expo-image';
import { useState, type ReactNode } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { Avatar } from '@/controls/avatar';
import { GlassButton } from '@/controls/glass-button';
import { GlassPill } from '@/controls/glass-pill';
import { GlassSurface } from '@/controls/glass-surface';
import { IconButton } from '@/controls/icon-button';
import { Notice } from '@/controls/notice';
import { Surface } from '@/controls/surface';
import { ACCENT_OPTIONS, useAccent } from '@/foundation/look/accent';
import { chooseAccent, chooseBackground, refreshPalette } from '@/foundation/look/account-look';
import { studyPicture, usePictureLight } from '@/foundation/look/picture-light';
import { BACKGROUND_PRESETS, useWallpaper } from '@/foundation/look/wallpaper';
import { createThemedStyles } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';

const copy = { sf: 'doc.on.doc', fallback: IconCopy } as const;
const check = { sf: 'checkmark', fallback: IconCheck } as const;
const up = { sf: 'arrow.up', fallback: IconArrowUp } as const;
const down = { sf: 'chevron.down', fallback: IconChevronDown } as const;

const nothing = () => {};

/** The accents, the wallpapers, and the small controls over them. */
export default function LookPage() {
  const styles = useStyles();
  const wallpaper = useWallpaper();
  const accent = useAccent();
  const light = usePictureLight(wallpaper?.key ?? null);

  const study = async () => {
    if (wallpaper && (await studyPicture(wallpaper.key, wallpaper.source))) refreshPalette();
  };

  return (
    <View style={styles.page}>
      {wallpaper && (
        <Image source={wallpaper.source} contentFit="cover" onLoad={study} style={StyleSheet.absoluteFill} />
      )}
      <ScrollView contentContainerStyle={styles.content}>
        <Row title="Accent">
          {ACCENT_OPTIONS.map(({ value, label }) => (
            <Choice key={value} label={label} chosen={value === accent} onPress={() => chooseAccent(value)} />
          ))}
        </Row>
        <Row title="Wallpaper">
          <Choice label="None" chosen={!wallpaper} onPress={() => chooseBackground(null)} />
          {BACKGROUND_PRESETS.map(({ id, label }) => (
            <Choice
              key={id}
              label={label}
              chosen={wallpaper?.key === `preset:${id}`}
              onPress={() => chooseBackground({ kind: 'preset', id })}
            />
          ))}
        </Row>
        {light && <Text style={styles.text}>{JSON.stringify(light)}</Text>}
        <Buttons />
        <Row title="Surfaces">
          <Surface style={styles.sample}>
            <Text style={styles.text}>Card</Text>
            <Surface inset style={styles.sample}>
              <Text style={styles.text}>Inset</Text>
            </Surface>
          </Surface>
          <GlassSurface radius={radius.panel} corners={{ topLeft: 4 }} style={styles.sample}>
            <Text style={styles.text}>Glass</Text>
          </GlassSurface>
          <GlassSurface radius={radius.panel} rim={false} style={styles.sample}>
            <Text style={styles.text}>Glass without a rim</Text>
          </GlassSurface>
        </Row>
        <Row title="People and notices">
          <Avatar actor={{ login: 'ada' }} />
          <Avatar size={56} />
          <Notice />
          <Notice text="Couldn’t load this." retry={nothing} />
        </Row>
      </ScrollView>
    </View>
  );
}

function Buttons() {
  const [isShown, setIsShown] = useState(true);
  const [isCopied, setIsCopied] = useState(false);
  return (
    <>
      <Row title="Buttons">
        <Choice label={isShown ? 'Hide' : 'Show'} onPress={() => setIsShown(!isShown)} />
        <GlassButton icon={up} label="Up" onPress={nothing} shown={isShown} />
        <IconButton icon={isCopied ? check : copy} label="Copy" onPress={() => setIsCopied(!isCopied)} />
        <IconButton icon={copy} label="Copy" onPress={nothing} disabled />
      </Row>
      <Row title="Pills">
        <GlassPill icon={down} label="In a row" onPress={nothing} shown={isShown} />
        <GlassPill icon={down} label="Opens a picker" opensPicker onPress={nothing} shown={isShown} order={1} />
        <GlassPill icon={up} accessibilityLabel="Round" onPress={nothing} shown={isShown} order={2} />
        <GlassPill icon={down} label="Cut when it is too long" maxLabelWidth={90} onPress={nothing} blocked />
      </Row>
    </>
  );
}

function Row({ title, children }: { title: string; children: ReactNode }) {
  const styles = useStyles();
  return (
    <View style={styles.section}>
      <Text style={styles.title}>{title}</Text>
      <View style={styles.row}>{children}</View>
    </View>
  );
}

function Choice({ label, chosen, onPress }: { label: string; chosen?: boolean; onPress: () => void }) {
  const styles = useStyles();
  return (
    <Pressable role="button" onPress={onPress} style={[styles.choice, chosen && styles.chosen]}>
      <Text style={[styles.text, chosen && styles.chosenText]}>{label}</Text>
    </Pressable>
  );
}

const useStyles = createThemedStyles((colors) => ({
  page: { flex: 1, backgroundColor: colors.background },
  content: { padding: spacing.lg, gap: spacing.xl },
  section: { gap: spacing.sm },
  title: { ...typography.footnote, color: colors.foregroundMuted },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  choice: {
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.xs,
    borderRadius: radius.card,
    backgroundColor: colors.secondary,
  },
  chosen: { backgroundColor: colors.primary },
  chosenText: { color: colors.primaryForeground },
  sample: { padding: spacing.md, gap: spacing.sm },
  text: { ...typography.footnote, color: colors.foreground },
}));
