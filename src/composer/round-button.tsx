/*
 * Draws the composer's round button and decides which touches count. A press passes up to three
 * gates: wasHeld drops the release after a long press, act drops presses on "Voice mode" too soon
 * after "Stop" has gone, and actOnce deals with a second tap on a changed face. The mode picks the
 * label and the face, while enabled sets the dimming and whether touches arrive at all. The owner
 * chooses the mode; the button keeps only what it needs to time the presses.
 */
import IconArrowUp from '@tabler/icons-react-native/IconArrowUp';
import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconClockFilled from '@tabler/icons-react-native/IconClockFilled';
import IconPlayerStopFilled from '@tabler/icons-react-native/IconPlayerStopFilled';
import IconWaveSine from '@tabler/icons-react-native/IconWaveSine';
import { useEffect, useRef, type ReactNode } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';

import { Icon } from '@/foundation/icon';
import { duration, ease } from '@/foundation/motion';
import { usePress } from '@/foundation/press';
import { useSecondTap } from '@/foundation/second-tap';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';

import { ROUND_BUTTON, TAP } from './metrics';
import { useMorph } from './use-morph';

/** What a press does, and what it is called. */
const LABELS = {
  voice: 'Voice mode',
  send: 'Send',
  steer: 'Steer',
  queue: 'Queue',
  stop: 'Stop',
  done: 'Done',
  busy: 'Transcribing',
} as const;

export type RoundMode = keyof typeof LABELS;

/** In milliseconds: so long after the reply ended a finger may still come for "Stop", also for a second time. */
const LATE_STOP = 1000;

/** The opacity of a button that takes no press. */
const DIMMED = 0.3;

interface Props {
  /**
   * A change of mode matters beyond the looks: it is what the waits between presses are counted
   * from.
   */
  mode: RoundMode;
  enabled: boolean;
  onPress: () => void;
  /** Without it a long press does what a press does. */
  onLongPress?: () => void;
  /**
   * Takes the place of the mode's own label for screen readers; the face stays the same.
   */
  label?: string;
}

/** The composer's last button. Its face tells what it does. */
export function RoundButton({ mode, enabled, onPress, onLongPress, label = LABELS[mode] }: Props) {
  const styles = useStyles();
  const { handlers, scaleStyle } = usePress({ scaleTo: 0.86, haptic: false });
  const target = enabled ? 1 : DIMMED;
  // Disc and faces share this one value, so they dim together.
  const brightness = useDerivedValue(() => withTiming(target, { duration: duration.fast, easing: ease }));
  const dimStyle = useAnimatedStyle(() => ({ opacity: brightness.get() }));
  // One touch acts once: the press that ends a long one does nothing more.
  const wasHeld = useRef(false);
  const actOnce = useSecondTap(mode);
  // The mode of the render before, which lets the effect see that "Stop" has just gone.
  const before = useRef(mode);
  // Minus infinity makes the time since then endless, so a button that never showed "Stop" can
  // begin a call at once.
  const stopGoneAt = useRef(-Infinity);
  // The time is taken on leaving "Stop", whatever mode follows. If "Steer" comes between, "Voice
  // mode" still waits for the rest of that second.
  useEffect(() => {
    if (before.current === 'stop') stopGoneAt.current = performance.now();
    before.current = mode;
  }, [mode]);
  // Who wanted to stop a reply must not begin a call.
  const act = (run: () => void) => {
    // If "Stop" went at 5000, a press on "Voice mode" at 5900 is dropped and one at 6000 goes on
    // to actOnce. The clock is performance.now, which does not jump when the system time is
    // changed.
    if (mode !== 'voice' || performance.now() - stopGoneAt.current >= LATE_STOP) actOnce(run);
  };

  return (
    <Animated.View style={scaleStyle}>
      <Pressable
        role="button"
        aria-label={label}
        aria-disabled={!enabled}
        aria-busy={mode === 'busy'}
        disabled={!enabled}
        onPressIn={() => {
          // Each touch starts afresh; otherwise one long press would silence the presses after it.
          wasHeld.current = false;
          handlers.onPressIn();
        }}
        onPressOut={handlers.onPressOut}
        onLongPress={() => {
          // Set even if act then drops the long press, so its release cannot act in its stead.
          wasHeld.current = true;
          act(onLongPress ?? onPress);
        }}
        onPress={() => {
          if (!wasHeld.current) act(onPress);
        }}
        // A press on it would else take the keyboard away.
        style={[styles.target, !enabled && styles.untouchable]}
      >
        <Animated.View style={[styles.disc, dimStyle]} />
        <Animated.View style={[styles.faces, dimStyle]}>
          <Faces mode={mode} />
        </Animated.View>
      </Pressable>
    </Animated.View>
  );
}

/**
 * The faces stay mounted together and only their shown flags change, so the old one can leave
 * while the new one comes. "Send" and "Steer" share an arrow, so between these two only the label
 * changes. The spinner turns only while busy, not while it is hidden.
 */
function Faces({ mode }: { mode: RoundMode }) {
  const { primaryForeground } = useColors();
  return (
    <>
      <Face shown={mode === 'voice'}>
        <Icon sf="waveform" fallback={IconWaveSine} size={17} weight="bold" ink="primaryForeground" />
      </Face>
      <Face shown={mode === 'send' || mode === 'steer'}>
        <Icon sf="arrow.up" fallback={IconArrowUp} size={18} weight="bold" ink="primaryForeground" />
      </Face>
      <Face shown={mode === 'queue'}>
        <Icon sf="clock.fill" fallback={IconClockFilled} size={16} ink="primaryForeground" />
      </Face>
      <Face shown={mode === 'stop'}>
        <Icon sf="stop.fill" fallback={IconPlayerStopFilled} size={13} weight="bold" ink="primaryForeground" />
      </Face>
      <Face shown={mode === 'done'}>
        <Icon sf="checkmark" fallback={IconCheck} size={17} weight="bold" ink="primaryForeground" />
      </Face>
      <Face shown={mode === 'busy'}>
        <ActivityIndicator aria-hidden size="small" color={primaryForeground} animating={mode === 'busy'} />
      </Face>
    </>
  );
}

/**
 * Each face fills the same area and centres its icon, so icons of different sizes change places
 * around one middle.
 */
function Face({ shown, children }: { shown: boolean; children: ReactNode }) {
  const morph = useMorph(shown, { from: 0.4 });
  return (
    <Animated.View style={[StyleSheet.absoluteFill, faceStyle, morph]}>
      <View>{children}</View>
    </Animated.View>
  );
}

const faceStyle = { alignItems: 'center', justifyContent: 'center' } as const;

/**
 * The touch area is TAP wide and the disc ROUND_BUTTON, centred in it. The faces lie over the disc
 * and take no touches themselves.
 */
const useStyles = createThemedStyles((colors) => ({
  target: { width: TAP, height: TAP, alignItems: 'center', justifyContent: 'center' },
  untouchable: { pointerEvents: 'none' },
  disc: { width: ROUND_BUTTON, height: ROUND_BUTTON, borderRadius: ROUND_BUTTON / 2, backgroundColor: colors.primary },
  faces: { position: 'absolute', inset: 0, pointerEvents: 'none' },
}));
