import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { detent } from '@/foundation/haptics';
import { usePressWash } from '@/foundation/press';
import { createThemedStyles } from '@/foundation/theme/theme';

import { chosenState } from '@/controls/chosen-state';
import { LayerPressable } from './layer-pressable';
import { MAX_TEXT_SCALE, ROW_HEIGHT } from './measures';

const GAP = 14;
const WASH_RADIUS = 18;

interface Props {
  label: string;
  glyph: ReactNode;
  /** Shown at the row's end. */
  value?: string;
  /** Heard, but not shown. */
  note?: string;
  trailing?: ReactNode;
  /** A button of its own after all else. */
  action?: ReactNode;
  /** For rows of which one is chosen. */
  selected?: boolean;
  disabled?: boolean;
  /** For rows that drop others down. */
  expanded?: boolean;
  /** Which text is cut when there is too little room. */
  yields?: 'value' | 'label';
  onPress: () => void;
}

/** A row of the menu's card and of its panels. */
export function MenuRow({
  label,
  glyph,
  value,
  note,
  trailing,
  action,
  selected,
  disabled = false,
  expanded,
  yields = 'value',
  onPress,
}: Props) {
  const styles = useStyles();
  const { handlers, washStyle } = usePressWash();
  const aside = value ?? note;
  const isLabelCut = !value || yields === 'label';

  return (
    <View style={[styles.row, disabled && styles.disabled]}>
      {/* What is pressed lies under the row, since a button can't hold another that everyone gets to. */}
      <LayerPressable
        {...handlers}
        role="button"
        aria-label={aside ? `${label}, ${aside}` : label}
        {...chosenState(selected)}
        aria-disabled={disabled || undefined}
        aria-expanded={expanded}
        disabled={disabled}
        onPress={() => {
          if (selected === false) detent();
          onPress();
        }}
        style={styles.target}
      >
        <Animated.View style={[styles.wash, washStyle]} />
      </LayerPressable>
      <View aria-hidden style={styles.words}>
        <View style={styles.glyph}>{glyph}</View>
        <Text
          numberOfLines={1}
          maxFontSizeMultiplier={MAX_TEXT_SCALE}
          style={[styles.label, isLabelCut ? styles.cut : styles.whole]}
        >
          {label}
        </Text>
        {value ? (
          <Text
            numberOfLines={1}
            maxFontSizeMultiplier={MAX_TEXT_SCALE}
            style={[styles.value, yields === 'value' ? styles.rest : styles.end]}
          >
            {value}
          </Text>
        ) : null}
      </View>
      {(trailing || action) && (
        <View style={[styles.trailing, action ? styles.withAction : undefined]}>
          <View aria-hidden style={styles.untouchable}>
            {trailing}
          </View>
          {action}
        </View>
      )}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  row: { height: ROW_HEIGHT, paddingHorizontal: 18, flexDirection: 'row', alignItems: 'center', gap: GAP },
  disabled: { opacity: 0.4 },
  // Keeps the ring that browsers draw around what has the focus within the row.
  target: { ...StyleSheet.absoluteFill, borderRadius: WASH_RADIUS, outlineOffset: -4 },
  wash: {
    position: 'absolute',
    top: 2,
    bottom: 2,
    left: 6,
    right: 6,
    borderRadius: WASH_RADIUS,
    borderCurve: 'continuous',
    backgroundColor: colors.hover,
    pointerEvents: 'none',
  },
  words: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: GAP, pointerEvents: 'none' },
  glyph: { width: 26, alignItems: 'center' },
  label: { fontSize: 17, color: colors.foreground },
  whole: { flexShrink: 0 },
  cut: { flexShrink: 1 },
  value: { fontSize: 15, color: colors.foregroundMuted },
  rest: { flex: 1, minWidth: 0, textAlign: 'right' },
  end: { flexShrink: 0, marginLeft: 'auto' },
  trailing: { marginLeft: -8, flexDirection: 'row', alignItems: 'center', gap: 4, pointerEvents: 'box-none' },
  withAction: { marginRight: -9 },
  untouchable: { pointerEvents: 'none' },
}));
