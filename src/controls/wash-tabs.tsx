/*
 * Draws a row of tabs over one shared wash, whose position and width are two animated values.
 * Layout events and measurements fill a map of places; a change of the chosen tab springs the wash
 * to the place kept there, while a new measurement of the chosen tab moves it at once. The choice
 * itself belongs to the parent: a press only reports the new value, and the wash moves when that
 * comes back as a prop.
 */
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text, View, type LayoutRectangle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';

import { detent } from '@/foundation/haptics';
import { Icon, type IconPair } from '@/foundation/icon';
import { spring } from '@/foundation/motion';
import { createThemedStyles } from '@/foundation/theme/theme';
import { HAS_GLASS } from '@/platform/glass';

import { GlassSurface } from './glass-surface';

const HEIGHT = 44;
const RADIUS = 12;
const INSET = 4;

export interface TabOption<Value extends string> {
  value: Value;
  label: string;
  glyph: {
    sf: IconPair['sf'];
    sfChosen: IconPair['sf'];
    fallback: IconPair['fallback'];
    fallbackChosen: IconPair['fallback'];
  };
}

type Place = Pick<LayoutRectangle, 'x' | 'width'>;

interface Props<Value extends string> {
  value: Value;
  onChange: (value: Value) => void;
  options: readonly TabOption<Value>[];
  /** Read out by assistive technology. */
  label: string;
}

/** Tabs with a wash that glides under the chosen one. */
export function WashTabs<Value extends string>({ value, onChange, options, label }: Props<Value>) {
  const styles = useStyles();
  // Both maps live in state that is never set, so they last as long as the component and can
  // change without a render.
  const [tabs] = useState(() => new Map<string, View>());
  const [places] = useState(() => new Map<string, Place>());
  const left = useSharedValue(0);
  const width = useSharedValue(0);
  // A value that matches no option puts the wash under the first tab, though no tab is then marked
  // as selected. Without options this is undefined and the effect does nothing.
  const chosen = options.find((option) => option.value === value)?.value ?? options[0]?.value;

  useEffect(() => {
    const place = chosen && places.get(chosen);
    // Until the chosen tab has been laid out there is nowhere to glide to; its first layout then
    // places the wash through note.
    if (!place) return;
    left.set(withSpring(place.x, spring.glide));
    width.set(withSpring(place.width, spring.glide));
  }, [chosen, left, places, width]);
  // Sets the values without a spring, so that the wash keeps up with a resized row instead of
  // trailing behind its tab.
  const note = (tab: string, place: Place) => {
    places.set(tab, place);
    if (tab !== chosen) return;
    left.set(place.x);
    width.set(place.width);
  };
  /** Browsers don't tell of a tab that has only moved. */
  const noteAll = () => {
    // Measured x is relative to the row, as in the tabs' own layout events, so both sources can
    // feed the same map. The width in this callback is the measured number and hides the shared
    // value of that name.
    for (const [tab, view] of tabs) view.measure((x, _y, width) => note(tab, { x, width }));
  };
  const wash = useAnimatedStyle(() => ({ width: width.get(), transform: [{ translateX: left.get() }] }));

  return (
    <View role="tablist" aria-label={label} onLayout={noteAll} style={styles.row}>
      <Animated.View style={[styles.wash, wash]}>
        {HAS_GLASS ? <GlassSurface radius={RADIUS} rim={false} style={StyleSheet.absoluteFill} /> : <View style={styles.plain} />}
      </Animated.View>
      {options.map((option) => {
        const isChosen = option.value === value;
        const { sf, sfChosen, fallback, fallbackChosen } = option.glyph;
        return (
          <Pressable
            key={option.value}
            role="tab"
            aria-selected={isChosen}
            aria-label={option.label}
            ref={(view) => {
              if (view) tabs.set(option.value, view);
              // React calls this cleanup when the view detaches, which keeps noteAll from
              // measuring a tab that has gone.
              return () => void tabs.delete(option.value);
            }}
            onLayout={({ nativeEvent: { layout } }) => note(option.value, layout)}
            onPress={() => {
              if (isChosen) return;
              detent();
              onChange(option.value);
            }}
            style={styles.tab}
          >
            <View style={styles.side} />
            <Icon
              sf={isChosen ? sfChosen : sf}
              fallback={isChosen ? fallbackChosen : fallback}
              size={17}
              weight="medium"
              ink={isChosen ? 'foreground' : 'foregroundMuted'}
            />
            <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={[styles.label, isChosen && styles.chosen]}>
              {option.label}
            </Text>
            <View style={styles.side} />
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * The wash gets its height from the insets: 44 less 4 above and below leaves 36. Its left edge
 * stays at 0 so that the translation alone equals the tab's measured x.
 */
const useStyles = createThemedStyles((colors) => ({
  row: { height: HEIGHT, flexDirection: 'row', justifyContent: 'space-between' },
  wash: { position: 'absolute', top: INSET, bottom: INSET, left: 0 },
  plain: { ...StyleSheet.absoluteFill, borderRadius: RADIUS, borderCurve: 'continuous', backgroundColor: colors.secondary },
  tab: { flexShrink: 1, flexDirection: 'row', alignItems: 'center' },
  // Where the row is too narrow, the tabs give up this room before their words.
  side: { width: 14, flexShrink: 1000 },
  label: { flexShrink: 1, marginLeft: 6, fontSize: 15, fontWeight: '500', color: colors.foregroundMuted },
  chosen: { color: colors.foreground },
}));
