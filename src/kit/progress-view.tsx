/*
 * Shows work going on, as a bar that fills or as a spinner. ProgressView settles which of the two
 * it is, AsRow wraps it in a row or card where its place asks for one, and Dressed hands the style
 * from the modifiers on to the drawing.
 */
import { ActivityIndicator, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { clamp } from '@/foundation/clamp';
import { useColors } from '@/foundation/theme/theme';

import { Dressed } from './dressed';
import { useEnv } from './environment';
import { GROW_WIDTH } from './flex';
import type { Modifiers } from './modifiers';
import { AsRow } from './row';
import { useParsed } from './use-parsed';
import { washOf } from './wash';

interface ProgressViewProps {
  /** From 0 to 1. Without one, work of unknown length goes on. */
  value?: number;
  modifiers?: Modifiers;
}

/** A thin bar, or a small spinner. */
export function ProgressView({ value, modifiers }: ProgressViewProps) {
  const parsed = useParsed(modifiers);
  const around = useEnv();
  const style = parsed.env?.progressStyle ?? around.progressStyle;
  // A linear or circular style decides, and otherwise the presence of a value. So a linear one
  // without a value is a bar at 0, and a circular one with 0.5 is a spinner that doesn't show the
  // number.
  const isBar = style === 'linear' || (value !== undefined && style !== 'circular');
  const { label } = parsed.a11y;
  return (
    <AsRow parsed={parsed}>
      {isBar ? (
        <Dressed parsed={parsed} grow={GROW_WIDTH} named>
          {(box) => <Bar value={clamp(value ?? 0, 0, 1)} label={label} style={box} />}
        </Dressed>
      ) : (
        <Dressed parsed={parsed} named>
          {(box) => <Spinner label={label} own={parsed.env?.tint} around={around.tint} style={box} />}
        </Dressed>
      )}
    </AsRow>
  );
}

/**
 * Expects a value from 0 to 1, which the caller ensures by clamping. At 0.125 the fill is 12.5%
 * wide, while a screen reader gets the rounded 13.
 */
function Bar({ value, label = 'Progress', style }: { value: number; label?: string; style: StyleProp<ViewStyle> }) {
  const { tint } = useEnv();
  const { foreground } = useColors();
  return (
    <View
      accessible
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(100 * value)}
      style={[styles.track, { backgroundColor: washOf(foreground) }, style]}
    >
      <View style={[styles.fill, { width: `${100 * value}%`, backgroundColor: tint ?? foreground }]} />
    </View>
  );
}

interface SpinnerProps {
  label?: string;
  own?: string;
  around?: string;
  style: StyleProp<ViewStyle>;
}

/** Muted, also where a whole page is tinted in its foreground. */
function Spinner({ label = 'Loading', own, around, style }: SpinnerProps) {
  const { foreground, foregroundMuted } = useColors();
  // An own tint is taken even if it equals the foreground. Only a surrounding one is compared with
  // it.
  const color = own ?? (around !== undefined && around !== foreground ? around : foregroundMuted);
  return <ActivityIndicator size="small" accessibilityLabel={label} color={color} style={style} />;
}

const styles = StyleSheet.create({
  track: { height: 4, borderRadius: 2, overflow: 'hidden' },
  fill: { height: '100%', borderRadius: 2 },
});
