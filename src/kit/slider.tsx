import { useEffect, useState, type ReactNode } from 'react';
import { View, type ViewProps } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { slidePan, slideTap } from '@/controls/slide-gestures';
import { clamp } from '@/foundation/clamp';
import { useSteadyCallback } from '@/platform/steady-callback';
import { withAlpha } from '@/foundation/theme/palettes';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import { layoutDirection } from '@/platform/layout-direction';
import { sliderKeys } from '@/platform/slider-keys';

import { Dressed } from './dressed';
import { useEnv } from './environment';
import { GROW_WIDTH } from './flex';
import type { Modifiers } from './modifiers';
import { PlainContent } from './place';
import { DISABLED_OPACITY } from './press-look';
import { AsRow } from './row';
import { useParsed } from './use-parsed';

const THUMB = 22;
/** Keys and screen readers move a slider without steps by such a part of its range. */
const KEY_STEPS = 20;

interface SliderProps {
  value?: number;
  min?: number;
  max?: number;
  /** Values are whole multiples of it. */
  step?: number;
  onValueChange?: (value: number) => void;
  /** Told true when a finger takes the thumb, and false when it lets go. */
  onEditingChanged?: (isEditing: boolean) => void;
  minimumValueLabel?: ReactNode;
  maximumValueLabel?: ReactNode;
  modifiers?: Modifiers;
}

export function Slider({ minimumValueLabel, maximumValueLabel, modifiers, ...track }: SliderProps) {
  const parsed = useParsed(modifiers);
  return (
    <AsRow parsed={parsed}>
      <Dressed parsed={parsed} grow={GROW_WIDTH} named>
        {(style) => (
          <View style={[line, style]}>
            <PlainContent axis="horizontal">{minimumValueLabel}</PlainContent>
            <Track {...track} label={parsed.a11y.label} />
            <PlainContent axis="horizontal">{maximumValueLabel}</PlainContent>
          </View>
        )}
      </Dressed>
    </AsRow>
  );
}

interface TrackProps extends Pick<SliderProps, 'value' | 'min' | 'max' | 'step' | 'onValueChange' | 'onEditingChanged'> {
  label?: string;
}

function Track({ value = 0, min = 0, max = 1, step = 0, onValueChange, onEditingChanged, label }: TrackProps) {
  const styles = useStyles();
  const { tint, disabled } = useEnv();
  const { foreground } = useColors();
  const ink = tint ?? foreground;
  const range = max - min || 1;

  const [width, setWidth] = useState(0);
  const travel = Math.max(0, width - THUMB);
  const position = useSharedValue(0);
  const held = useSharedValue(false);
  useEffect(() => {
    if (!held.get()) position.set(((value - min) / range) * travel);
  }, [held, min, position, range, travel, value]);

  const stepped = (next: number) => (step ? clamp(Math.round(next / step) * step, min, min + range) : next);
  const report = useSteadyCallback((at: number) => onValueChange?.(stepped(min + (at / (travel || 1)) * range)));
  const edit = useSteadyCallback((isEditing: boolean) => onEditingChanged?.(isEditing));

  const follow = (x: number) => {
    'worklet';
    const next = Math.min(Math.max(x - THUMB / 2, 0), travel);
    // A gesture begins and first moves at the same place.
    if (held.get() && next === position.get()) return;
    position.set(next);
    scheduleOnRN(report, next);
  };
  const pan = slidePan()
    .enabled(!disabled)
    .onStart(({ x }) => {
      'worklet';
      scheduleOnRN(edit, true);
      follow(x);
      held.set(true);
    })
    .onUpdate(({ x }) => {
      'worklet';
      follow(x);
    })
    .onFinalize(() => {
      'worklet';
      if (!held.get()) return;
      held.set(false);
      scheduleOnRN(edit, false);
    });

  const tap = slideTap((x) => {
    'worklet';
    scheduleOnRN(edit, true);
    follow(x);
    scheduleOnRN(edit, false);
  }).enabled(!disabled);

  const thumbStyle = useAnimatedStyle(() => ({ transform: [{ translateX: position.get() }] }));
  const railStyle = useAnimatedStyle(() => ({ width: position.get() }));

  const nudge = (by: number) => {
    if (disabled) return;
    const next = clamp(stepped(value + by * (step || range / KEY_STEPS)), min, min + range);
    if (next === value) return;
    onEditingChanged?.(true);
    onValueChange?.(next);
    onEditingChanged?.(false);
  };

  return (
    <GestureDetector gesture={Gesture.Race(pan, tap)} touchAction="pan-y">
      <View
        {...sliderKeys({ first: min, at: value, last: max, step: nudge })}
        {...adjustable(nudge)}
        accessible
        role="slider"
        aria-label={label}
        aria-disabled={disabled}
        aria-valuemin={min}
        aria-valuemax={max}
        aria-valuenow={value}
        onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
        style={[styles.track, disabled && styles.disabled]}
      >
        <View style={[styles.rail, styles.empty]} />
        <Animated.View style={[styles.rail, { backgroundColor: ink }, railStyle]} />
        <Animated.View style={[styles.thumb, { borderColor: ink }, thumbStyle]} />
      </View>
    </GestureDetector>
  );
}

/** For screen readers, which swipe up and down over a slider. */
const adjustable = (nudge: (by: 1 | -1) => void): ViewProps => ({
  accessibilityActions: [{ name: 'increment' }, { name: 'decrement' }],
  onAccessibilityAction: ({ nativeEvent }) => nudge(nativeEvent.actionName === 'increment' ? 1 : -1),
});

const line = { flexDirection: 'row', alignItems: 'center', gap: spacing.md } as const;

const useStyles = createThemedStyles((colors) => ({
  track: { ...layoutDirection('ltr'), flex: 1, minWidth: 0, height: 36, justifyContent: 'center' },
  disabled: { opacity: DISABLED_OPACITY },
  rail: { position: 'absolute', left: THUMB / 2, height: 4, borderRadius: 2 },
  empty: { right: THUMB / 2, backgroundColor: withAlpha(colors.foreground, 0.16) },
  thumb: {
    position: 'absolute',
    left: 0,
    width: THUMB,
    height: THUMB,
    borderRadius: THUMB / 2,
    borderWidth: 2,
    backgroundColor: colors.surface,
  },
}));
