import IconMicrophone from '@tabler/icons-react-native/IconMicrophone';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { useElapsed } from '@/code/step-words/use-elapsed';
import { useLingering, useLingeringValue } from '@/controls/use-lingering';
import { Icon } from '@/foundation/icon';
import { usePress } from '@/foundation/press';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { formatClock } from '@/foundation/time-words';

import { LEAVE_MS, TAP } from '../metrics';
import { useMorph } from '../use-morph';

interface Props {
  /** A dictation is under way. */
  recording: boolean;
  /** The microphone listens. */
  live: boolean;
  /** In milliseconds. */
  startedAt: number | null;
  onDictate: () => void;
}

/** The microphone, and in its place the time of a recording. */
export function TrailingSlot({ recording, live, startedAt, onDictate }: Props) {
  const microphone = useMorph(!recording);
  const timer = useMorph(recording, { from: 0.85 });
  const isTimed = useLingering(recording, LEAVE_MS);
  const timedFrom = useLingeringValue(startedAt, LEAVE_MS);
  const { handlers, scaleStyle } = usePress({ scaleTo: 0.86, haptic: false });
  return (
    <View style={styles.slot}>
      <Animated.View aria-hidden={recording} style={[styles.layer, recording && styles.untouchable, microphone]}>
        <Animated.View style={scaleStyle}>
          <Pressable
            {...handlers}
            role="button"
            aria-label="Dictate"
            disabled={recording}
            onPress={onDictate}
            style={styles.button}
          >
            <Icon sf="mic" fallback={IconMicrophone} size={22} ink="foreground" />
          </Pressable>
        </Animated.View>
      </Animated.View>
      <Animated.View style={[styles.layer, styles.untouchable, timer]}>
        {isTimed && <RecordingTimer startedAt={timedFrom} running={live} />}
      </Animated.View>
    </View>
  );
}

export function RecordingTimer({ startedAt, running }: { startedAt: number | null; running: boolean }) {
  const styles = useStyles();
  const seconds = Math.floor((useElapsed(startedAt ?? undefined, running) ?? 0) / 1000);
  return (
    <Text numberOfLines={1} maxFontSizeMultiplier={1.3} role="timer" aria-label={`Recording, ${seconds} seconds`} style={styles.time}>
      {formatClock(seconds)}
    </Text>
  );
}

const styles = StyleSheet.create({
  slot: { width: TAP, height: TAP },
  layer: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  untouchable: { pointerEvents: 'none' },
  button: { width: TAP, height: TAP, alignItems: 'center', justifyContent: 'center' },
});

const useStyles = createThemedStyles((colors) => ({
  time: { ...typography.subtitle, fontVariant: ['tabular-nums'], color: colors.foregroundSoft },
}));
