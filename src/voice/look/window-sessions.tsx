import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import { Keyboard, Pressable, StyleSheet, Text, View } from 'react-native';

import type { CallSessions } from '@/app-state/voice-call';
import type { SessionState } from '@/code/sessions/code-session';
import { Mark } from '@/code/sessions/session-pieces';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';

import { WINDOW } from './window-geometry';

interface Props {
  preview: CallSessions['preview'];
  onExpand: () => void;
}

const TEXT_SCALE = 1.2;
const GAP = 6;

/** The coding work of a call, in short. */
export function WindowSessions({ preview: { title, detail, state }, onExpand }: Props) {
  const styles = useStyles();
  return (
    <Pressable
      role="button"
      aria-label={`Expand call, ${title}, ${detail}`}
      onPress={() => {
        Keyboard.dismiss();
        onExpand();
      }}
      style={styles.row}
    >
      {/* A session that nobody has answered yet waits for the person; of an unknown state there is no mark. */}
      {state !== '' && <Mark state={state === 'asked' ? 'waiting' : (state as SessionState)} />}
      <View style={styles.words}>
        <Text numberOfLines={1} maxFontSizeMultiplier={TEXT_SCALE} style={styles.title}>
          {title}
        </Text>
        <Text numberOfLines={1} maxFontSizeMultiplier={TEXT_SCALE} style={[styles.detail, state === 'failed' && styles.failed]}>
          {detail}
        </Text>
      </View>
      <Icon sf="chevron.right" fallback={IconChevronRight} size={12} ink="foregroundMuted" />
    </Pressable>
  );
}

const useStyles = createThemedStyles((colors) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    height: WINDOW.sessionsHeight - GAP,
    marginTop: GAP,
    marginHorizontal: 14,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: colors.hairline,
  },
  words: { flex: 1 },
  title: { fontSize: 13, lineHeight: 18, fontWeight: '500', color: colors.foreground },
  detail: { fontSize: 12, lineHeight: 17, color: colors.foregroundMuted },
  failed: { color: colors.danger },
}));
