import { useConvex } from 'convex/react';
import { useCallback, useSyncExternalStore } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { slowPresses, WAITING } from '@/app-state/one-press';
import { connectionOf, followConnection } from '@/foundation/backend/tell-when-late';
import { useStorePart } from '@/foundation/store';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { CallOverlay as OverAllScreens } from '@/platform/web-rtc-overlay';

import { useAnnounced } from './form/announced';

/** Below the bars of the screens, in points. */
const TOP = 60;

/** Says that a press was taken, while nothing else shows it. */
export function SlowPressNote() {
  const words = useStorePart(slowPresses, (said) => said.at(-1)?.words);
  return words === undefined ? null : (
    <OverAllScreens>
      <Note words={words} />
    </OverAllScreens>
  );
}

function Note({ words }: { words: string }) {
  const styles = useStyles();
  const { top } = useSafeAreaInsets();
  const { foregroundSoft } = useColors();
  const client = useConvex();
  const follow = useCallback((changed: () => void) => followConnection(client, changed), [client]);
  const isLost = useSyncExternalStore(follow, () => connectionOf(client) === 'lost');
  const text = isLost ? WAITING : words;
  useAnnounced(text);
  return (
    <View style={[styles.layer, { top: top + TOP }]}>
      <View role="status" aria-live="polite" style={styles.note}>
        <ActivityIndicator aria-hidden size="small" color={foregroundSoft} />
        <Text style={styles.text}>{text}</Text>
      </View>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  layer: { position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
  note: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 7,
    paddingHorizontal: 13,
    borderRadius: 20,
    backgroundColor: colors.background,
    boxShadow: `0 0 0 1px ${colors.hairline}, 0 4px 16px rgba(0, 0, 0, 0.16)`,
  },
  text: { ...typography.footnote, fontWeight: '500', color: colors.foreground },
}));
