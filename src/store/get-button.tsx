import { ActivityIndicator, Pressable, View } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import { washOf } from '@/kit/wash';
import { FittingText } from '@/platform/fitting-text';

import type { StoreEntry } from './entries';
import { TAP_TARGET } from './row-metrics';

export const GET_WIDTH = 78;
const HEIGHT = 30;

interface GetButtonProps {
  entry: StoreEntry;
  busy: boolean;
  onGet: (entry: StoreEntry) => void;
  onOpen: (entryId: string) => void;
}

/** Installs an entry, and then says that it is installed. */
export function GetButton({ entry, busy, onGet, onOpen }: GetButtonProps) {
  const styles = useStyles();
  const { id, name, installed } = entry;
  if (installed) {
    return (
      <Pressable
        role="button"
        aria-label={`Installed ${name}`}
        onPress={() => onOpen(id)}
        style={({ pressed }) => [styles.target, pressed && styles.held]}
      >
        <FittingText least={0.75} style={styles.quiet}>
          Installed
        </FittingText>
      </Pressable>
    );
  }
  const label = entry.kind === 'app' && entry.unfinished ? 'Connect' : 'Get';
  return (
    <Pressable
      role="button"
      aria-label={`${label} ${name}`}
      aria-busy={busy}
      onPress={() => {
        if (!busy) onGet(entry);
      }}
      style={({ pressed }) => [styles.target, pressed && !busy && styles.held]}
    >
      <View style={styles.capsule}>
        {busy ? (
          <ActivityIndicator aria-hidden size="small" color={styles.label.color} />
        ) : (
          <FittingText least={0.75} style={styles.label}>
            {label}
          </FittingText>
        )}
      </View>
    </Pressable>
  );
}

const useStyles = createThemedStyles((colors) => ({
  target: { width: GET_WIDTH, height: TAP_TARGET, flexShrink: 0, alignItems: 'center', justifyContent: 'center' },
  held: { opacity: 0.6 },
  capsule: {
    width: GET_WIDTH,
    height: HEIGHT,
    paddingHorizontal: 10,
    borderRadius: HEIGHT / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: washOf(colors.foreground),
  },
  label: { fontSize: 15, fontWeight: '600', color: colors.foreground },
  quiet: { fontSize: 15, fontWeight: '500', color: colors.foregroundMuted },
}));
