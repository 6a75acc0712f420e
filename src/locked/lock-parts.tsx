import { Text, View } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { Icon, type IconPair } from '@/foundation/icon';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

/** How far the words of the lock sheet grow with the phone's text size. */
export const MAX_TEXT_SCALE = 1.3;

/** Wider, as on a phone held across, its lines would be hard to read. */
export const SHEET_WIDTH = 488;

const WELL = { light: 'rgba(0, 0, 0, 0.055)', dark: 'rgba(255, 255, 255, 0.09)' } as const;

/** The faint ground of tiles, notes and fields. */
export const useWellFill = () => WELL[useTheme().scheme];

export function LockTile(glyph: IconPair) {
  const styles = useStyles();
  return (
    <View style={[styles.tile, { backgroundColor: useWellFill() }]}>
      <Icon {...glyph} size={28} ink="foreground" />
    </View>
  );
}

export function LockHeading({ title, detail }: { title: string; detail: string }) {
  const styles = useStyles();
  return (
    <View style={styles.heading}>
      <Text role="heading" maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.title}>
        {title}
      </Text>
      <Text maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.detail}>
        {detail}
      </Text>
    </View>
  );
}

export function LockNote({ children }: { children: string }) {
  const styles = useStyles();
  return (
    <View style={[styles.note, { backgroundColor: useWellFill() }]}>
      <Text maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.noteText}>
        {children}
      </Text>
    </View>
  );
}

export function StepHint({ tone = 'muted', children }: { tone?: 'muted' | 'strong' | 'danger'; children: string }) {
  const styles = useStyles();
  useAnnounced(tone === 'danger' ? children : undefined, 'urgent');
  return (
    <Text maxFontSizeMultiplier={MAX_TEXT_SCALE} style={[styles.hint, tone !== 'muted' && styles[tone]]}>
      {children}
    </Text>
  );
}

const useStyles = createThemedStyles((colors) => ({
  tile: {
    alignSelf: 'center',
    width: 60,
    height: 60,
    borderRadius: 18,
    borderCurve: 'continuous',
    alignItems: 'center',
    justifyContent: 'center',
  },
  heading: { gap: spacing.xs + 2 },
  title: {
    fontSize: 24,
    lineHeight: 30,
    fontWeight: '700',
    letterSpacing: -0.3,
    textAlign: 'center',
    color: colors.foreground,
  },
  detail: { ...typography.subtitle, textAlign: 'center', color: colors.foregroundMuted },
  note: { padding: spacing.md, borderRadius: 14, borderCurve: 'continuous' },
  noteText: { ...typography.footnote, color: colors.foregroundSoft },
  hint: { ...typography.footnote, textAlign: 'center', color: colors.foregroundMuted },
  strong: { color: colors.foregroundSoft },
  danger: { color: colors.danger },
}));
