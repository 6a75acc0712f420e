import { useConvex } from 'convex/react';
import { useCallback, useSyncExternalStore } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { slowPresses, WAITING } from '@/app-state/one-press';
import { connectionOf, followConnection } from '@/foundation/backend/line';
import { useStorePart } from '@/foundation/store';
import { createThemedStyles } from '@/foundation/theme/theme';
import { CallOverlay as OverAllScreens } from '@/platform/web-rtc-overlay';

import { BusyNote } from './busy-note';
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
  const client = useConvex();
  const follow = useCallback((changed: () => void) => followConnection(client, changed), [client]);
  const isLost = useSyncExternalStore(follow, () => connectionOf(client) === 'lost');
  const text = isLost ? WAITING : words;
  useAnnounced(text);
  return (
    <View style={[styles.layer, { top: top + TOP }]}>
      <BusyNote text={text} style={styles.note} />
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  layer: { position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
  note: {
    backgroundColor: colors.background,
    boxShadow: `0 0 0 1px ${colors.hairline}, 0 4px 16px rgba(0, 0, 0, 0.16)`,
  },
}));
