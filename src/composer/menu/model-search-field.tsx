/*
 * Draws a search bar that looks like a text field but takes no typing itself. Text and focus come
 * in as props; a press on the bar or on its clear button goes out through callbacks. The press
 * target lies beneath the visible face, whose box-none lets touches through to it everywhere but
 * on the clear button. The shown value drives both the glass pane and the face, so the two appear
 * together.
 */
import IconCircleXFilled from '@tabler/icons-react-native/IconCircleXFilled';
import IconSearch from '@tabler/icons-react-native/IconSearch';
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated, { type DerivedValue } from 'react-native-reanimated';

import { Icon } from '@/foundation/icon';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { EndText } from '@/platform/end-text';
import { LAYER_HAS_FIELDS } from '@/platform/over-keyboard';

import { ControlPane, useFaceStyle } from './glass-controls';
import { LayerPressable } from './layer-pressable';
import { CONTROL, MAX_TEXT_SCALE } from './measures';

/** What a search bar shows and does. The text itself is typed elsewhere. */
export interface SearchField {
  /**
   * Empty shows the placeholder and takes the clear button away.
   */
  value: string;
  /**
   * Only turns the caret on; the placeholder stays until there is text.
   */
  focused: boolean;
  onPress: () => void;
  onClear: () => void;
  /**
   * Also the name that screen readers give the field.
   */
  placeholder: string;
}

/**
 * Where LAYER_HAS_FIELDS is true, the press target is hidden from screen readers and left out of
 * the tab order, but can still be touched.
 */
export function ModelSearchField({
  shown,
  value,
  focused,
  onPress,
  onClear,
  placeholder,
}: SearchField & { shown: DerivedValue<number> }) {
  const styles = useStyles();
  const { scheme } = useTheme();
  const face = useFaceStyle(shown);
  return (
    <View style={styles.field}>
      <ControlPane shown={shown} height={CONTROL} interactive={false} scheme={scheme} />
      <LayerPressable
        role="searchbox"
        aria-label={placeholder}
        aria-valuetext={value || undefined}
        aria-hidden={LAYER_HAS_FIELDS}
        tabIndex={LAYER_HAS_FIELDS ? -1 : undefined}
        onPress={onPress}
        style={styles.target}
      />
      <Animated.View pointerEvents="box-none" style={[styles.face, face]}>
        <Icon sf="magnifyingglass" fallback={IconSearch} size={16} weight="medium" ink="foregroundMuted" />
        <View aria-hidden style={styles.line}>
          {value ? (
            <EndText maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.value}>
              {value}
            </EndText>
          ) : null}
          {focused && <Caret />}
          {!value && (
            <Text numberOfLines={1} maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.placeholder}>
              {placeholder}
            </Text>
          )}
        </View>
        {value ? (
          <LayerPressable role="button" aria-label="Clear search" hitSlop={10} onPress={onClear} style={styles.clear}>
            <Icon sf="xmark.circle.fill" fallback={IconCircleXFilled} size={17} ink="foregroundMuted" />
          </LayerPressable>
        ) : null}
      </Animated.View>
    </View>
  );
}

/**
 * The time for each half of the blink, so a full turn takes 1000 ms.
 */
const BLINK_MS = 500;

/**
 * Stands after the text, or before the placeholder when there is none, as a real caret would.
 */
function Caret() {
  const styles = useStyles();
  // It is mounted with the focus, so starting at true shows it at once rather than half a second
  // later.
  const [isShown, setShown] = useState(true);
  useEffect(() => {
    const timer = setInterval(() => setShown((was) => !was), BLINK_MS);
    // Losing the focus unmounts the caret, and without this the interval would run on.
    return () => clearInterval(timer);
  }, []);
  // Opacity hides it but keeps its width, so the text beside it doesn't shift with each blink.
  return <View style={[styles.caret, !isShown && styles.blank]} />;
}

const useStyles = createThemedStyles((colors) => ({
  field: { flex: 1, height: CONTROL },
  target: { ...StyleSheet.absoluteFill, borderRadius: CONTROL / 2 },
  face: {
    height: CONTROL,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.glassRim,
    borderRadius: CONTROL / 2,
  },
  line: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', pointerEvents: 'none' },
  value: { flexShrink: 1, fontSize: 16, color: colors.foreground },
  placeholder: { flexShrink: 1, marginLeft: 1, fontSize: 16, color: colors.foregroundMuted },
  clear: { borderRadius: 9 },
  caret: { width: 2, height: 20, borderRadius: 1, backgroundColor: colors.foreground },
  blank: { opacity: 0 },
}));
