/*
 * Renders the legends of charts as rows of buttons: `ChartKey` for series, `SliceKey` for the
 * slices of a pie with value and share. Neither holds any state. The parent passes `focus` in, a
 * press reports the wanted focus through `onFocus`, and the new look comes with the next render.
 */
import { Pressable, Text, View } from 'react-native';

import { chosenState } from '@/controls/chosen-state';
import { tap } from '@/foundation/haptics';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import type { ChartSpec } from '@/message/readers/chart';

import type { KeyItem } from './slices';
import { Swatch, type KeyShape } from './swatch';

/**
 * Types not named here, such as bar, area and pie, get a block, since they show filled surfaces.
 */
export const keyShape = (type: ChartSpec['type']): KeyShape =>
  type === 'line' ? 'line' : type === 'scatter' ? 'dot' : 'block';

/**
 * Items are addressed by their index in `items`. `key` serves React alone, so a parent that
 * changes the list has to see to it that `focus` still fits.
 */
interface KeyProps {
  items: readonly KeyItem[];
  /** The index of the item that stands out. */
  focus: number | null;
  /**
   * Gets the focus to set, with null for none. The toggling is already done here, so the parent
   * can store the value as it comes.
   */
  onFocus: (focus: number | null) => void;
}

/** Which colour is which series, in rows. One series needs no telling. */
export function ChartKey({ items, shape, focus, onFocus }: KeyProps & { shape: KeyShape }) {
  const styles = useStyles();
  // Comes after `useStyles`, because React needs the same hooks on each render, also when the
  // number of items falls below two.
  if (items.length < 2) return null;
  return (
    <View style={styles.key}>
      {items.map(({ key, label, color }, index) => {
        const isFocused = index === focus;
        return (
          <Pressable
            key={key}
            role="button"
            aria-label={label}
            {...chosenState(isFocused)}
            hitSlop={6}
            onPress={() => {
              tap();
              // Pressing the item in focus clears it; pressing another moves the focus there
              // directly. With focus 2, a press on 2 gives null and a press on 0 gives 0.
              onFocus(isFocused ? null : index);
            }}
            style={styles.item}
          >
            <Swatch shape={shape} color={color} />
            <Text numberOfLines={1} maxFontSizeMultiplier={1.4} style={[styles.label, isFocused && styles.focused]}>
              {label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/** The slices of a pie with their values, one below the other. */
export function SliceKey({ items, focus, onFocus }: KeyProps) {
  const styles = useStyles();
  return (
    <View style={styles.slices}>
      {items.map(({ key, label, color, value = '', share = '' }, index) => {
        const isFocused = index === focus;
        // Shared by the three texts of a slice, so they grow alike with the phone's text size, up
        // to 1.4 times, and a row stays one line high.
        const words = { numberOfLines: 1, maxFontSizeMultiplier: 1.4 };
        return (
          <Pressable
            key={key}
            role="button"
            aria-label={[label, value, share].join(', ')}
            {...chosenState(isFocused)}
            onPress={() => {
              tap();
              // The same toggle as in `ChartKey`, so both legends can be given the same handler.
              onFocus(isFocused ? null : index);
            }}
            style={styles.slice}
          >
            <Swatch shape="block" color={color} />
            <Text {...words} style={[styles.name, isFocused && styles.focused]}>
              {label}
            </Text>
            <Text {...words} style={[styles.figure, isFocused && styles.focused]}>
              {value}
            </Text>
            <Text {...words} style={[styles.figure, styles.share]}>
              {share}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * In a slice the name takes the free width and is cut off first, which pushes the figures to the
 * right edge. Digits of equal width and a least width for the share keep the figures in columns.
 * In `ChartKey` an item is at most as wide as the row and its label may shrink, so a long label
 * ends in dots instead of overflowing.
 */
const useStyles = createThemedStyles((colors) => ({
  key: { flexDirection: 'row', flexWrap: 'wrap', marginTop: 12, columnGap: 16, rowGap: 4 },
  item: { flexDirection: 'row', alignItems: 'center', gap: 6, maxWidth: '100%' },
  label: { fontSize: 12.5, lineHeight: 18, flexShrink: 1, color: colors.foregroundMuted },
  slices: { width: '100%', maxWidth: 288, gap: 6 },
  slice: { minHeight: 22, flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { ...typography.footnote, flex: 1, color: colors.foregroundMuted },
  figure: { ...typography.footnote, fontVariant: ['tabular-nums'], color: colors.foregroundMuted },
  share: { minWidth: 36, textAlign: 'right' },
  focused: { color: colors.foreground },
}));
