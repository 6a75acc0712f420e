/*
 * Lists checks as rows, each with an icon, a name and a line of details. The status picks the word
 * and the icon from one table and the colour from the theme, which the list looks up once and
 * hands down. A check with a url becomes a link with an arrow; one without is a plain row.
 */
import IconArrowUpRight from '@tabler/icons-react-native/IconArrowUpRight';
import IconCircleCheckFilled from '@tabler/icons-react-native/IconCircleCheckFilled';
import IconCircleXFilled from '@tabler/icons-react-native/IconCircleXFilled';
import IconClock from '@tabler/icons-react-native/IconClock';
import IconMinus from '@tabler/icons-react-native/IconMinus';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Icon, type IconPair } from '@/foundation/icon';
import { openLink } from '@/foundation/open-link';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

import type { Check, CheckStatus } from '../records/checks';
import { useCheckColors } from './use-check-colors';

/**
 * These three icons are shared by two statuses each, so the word in the row is what tells such a
 * pair apart.
 */
const FAILED: IconPair = { sf: 'xmark.circle.fill', fallback: IconCircleXFilled };
const WAITS: IconPair = { sf: 'clock', fallback: IconClock };
const LEFT_OUT: IconPair = { sf: 'minus', fallback: IconMinus };

/**
 * Being a Record over CheckStatus, the table won't compile until a new status has its word and
 * icon here.
 */
const LOOKS: Record<CheckStatus, { word: string; icon: IconPair }> = {
  success: { word: 'Passed', icon: { sf: 'checkmark.circle.fill', fallback: IconCircleCheckFilled } },
  failure: { word: 'Failed', icon: FAILED },
  cancelled: { word: 'Cancelled', icon: FAILED },
  pending: { word: 'Pending', icon: WAITS },
  'action-required': { word: 'Action required', icon: WAITS },
  skipped: { word: 'Skipped', icon: LEFT_OUT },
  neutral: { word: 'Neutral', icon: LEFT_OUT },
};

export function CheckRows({ checks }: { checks: readonly Check[] }) {
  const colors = useCheckColors();
  // Hosts allow several checks of one name.
  return checks.map((check, index) => <CheckRow key={index} check={check} ink={colors[check.status]} />);
}

/**
 * The details drop what is absent before joining, so no stray dots appear: a required check that
 * passed, without a description, reads “Passed · Required”.
 */
function CheckRow({ check: { name, status, description, url, required }, ink }: { check: Check; ink: string }) {
  const styles = useStyles();
  const { word, icon } = LOOKS[status];
  const content = (
    <>
      <Icon {...icon} size={19} color={ink} />
      <View style={styles.words}>
        <Text style={styles.name}>{name}</Text>
        <Text style={styles.detail}>{[word, required && 'Required', description].filter(Boolean).join(' · ')}</Text>
      </View>
      {url && <Icon sf="arrow.up.right" fallback={IconArrowUpRight} size={14} ink="foregroundMuted" />}
    </>
  );
  // Without an address there is nothing to open, so the row must not take presses or be announced
  // as a link.
  if (!url) return <View style={styles.row}>{content}</View>;
  return (
    <Pressable role="link" onPress={() => openLink(url)} style={({ pressed }) => [styles.row, pressed && styles.pressed]}>
      {content}
    </Pressable>
  );
}

const useStyles = createThemedStyles((colors) => ({
  row: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: colors.border,
  },
  pressed: { backgroundColor: colors.hover },
  words: { flex: 1, minWidth: 0 },
  name: { ...typography.label, color: colors.foreground },
  detail: { ...typography.footnote, color: colors.foregroundSoft },
}));
