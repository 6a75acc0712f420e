import IconDeviceDesktopFilled from '@tabler/icons-react-native/IconDeviceDesktopFilled';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { OPEN_CARD_MAX_WIDTH } from '@/controls/open-card';
import { INSET_RADIUS, Surface } from '@/controls/surface';
import { Icon, type IconPair } from '@/foundation/icon';
import { useTextScale } from '@/foundation/theme/text-scale';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

const TEXT_CAP = 1.4;
/** Room for two lines, so that a note changes nothing around it. */
const REASON_HEIGHT = 36;

interface RequestCardProps {
  /** Of the computer. */
  name: string;
  reason?: string;
  /** Stands in the place of the reason. */
  note?: string;
  /** The note tells of a failure. */
  alert?: boolean;
  foot: ReactNode;
}

/** Asks whether a reply may use a computer. */
export function RequestCard({ name, reason, note, alert = false, foot }: RequestCardProps) {
  const styles = useStyles();
  const minHeight = REASON_HEIGHT * useTextScale(TEXT_CAP);
  useAnnounced(note ?? [`Use ${name}?`, reason].filter(Boolean).join('\n'), note && !alert ? 'calm' : 'urgent');
  return (
    <Surface style={styles.card}>
      <View style={styles.head}>
        <View style={styles.tile}>
          <Icon sf="desktopcomputer" fallback={IconDeviceDesktopFilled} size={18} ink="foreground" />
        </View>
        <View style={styles.words}>
          <Text numberOfLines={1} maxFontSizeMultiplier={TEXT_CAP} style={styles.title}>
            Use {name}?
          </Text>
          <View style={{ minHeight }}>
            <Text maxFontSizeMultiplier={TEXT_CAP} aria-hidden={!!note} style={[styles.reason, note && styles.unseen]}>
              {reason}
            </Text>
            <View style={styles.noteBox}>
              {note ? (
                <Text numberOfLines={2} maxFontSizeMultiplier={TEXT_CAP} style={[styles.note, alert && styles.alert]}>
                  {note}
                </Text>
              ) : null}
            </View>
          </View>
        </View>
      </View>
      <View style={styles.foot}>{foot}</View>
    </Surface>
  );
}

/** Says how a request ended. */
export function RequestStatus({ glyph, children }: { glyph?: IconPair; children: string }) {
  const styles = useStyles();
  return (
    <View style={styles.status}>
      {glyph && <Icon {...glyph} size={16} ink="foregroundMuted" />}
      <Text numberOfLines={1} maxFontSizeMultiplier={TEXT_CAP} style={styles.statusWords}>
        {children}
      </Text>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  card: { width: '100%', maxWidth: OPEN_CARD_MAX_WIDTH, padding: spacing.md },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.md },
  tile: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: INSET_RADIUS,
    borderCurve: 'continuous',
    backgroundColor: colors.hover,
  },
  words: { flex: 1, gap: 2 },
  title: { ...typography.label, lineHeight: 20, color: colors.foreground },
  reason: { ...typography.footnote, color: colors.foregroundMuted },
  unseen: { opacity: 0 },
  noteBox: { position: 'absolute', top: 0, left: 0, right: 0 },
  note: { ...typography.footnote, color: colors.foregroundSoft },
  alert: { color: colors.danger },
  foot: { height: 34, marginTop: 10, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  status: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  statusWords: { flexShrink: 1, fontSize: 13, fontWeight: '500', color: colors.foregroundMuted },
}));
