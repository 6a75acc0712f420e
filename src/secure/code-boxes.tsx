import { useEffect, useState, type Ref } from 'react';
import { Text, TextInput, View } from 'react-native';
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { useReducedMotion } from '@/foundation/reduced-motion';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';

import { codeDigits } from './secure-ask';

/** In milliseconds: how long the caret is there, and gone. */
const CARET_ON = 605;
const CARET_OFF = 495;
const AT_ONCE = { duration: 0 };

interface Props {
  ref?: Ref<TextInput>;
  value: string;
  length: number;
  label: string;
  /** What was typed is not right. */
  invalid: boolean;
  onChange: (code: string) => void;
}

/** A box for each digit of a code. An unseen field over them takes the typing, so that a code can also be pasted. */
export function CodeBoxes({ ref, value, length, label, invalid, onChange }: Props) {
  const { scheme } = useTheme();
  const styles = useStyles();
  const [isFocused, setIsFocused] = useState(false);
  const next = Math.min(value.length, length - 1);

  const take = (text: string) => {
    const code = codeDigits(text, length);
    if (code !== value) onChange(code);
  };

  return (
    <View style={styles.row}>
      {Array.from({ length }, (_, index) => {
        const isNext = isFocused && index === next;
        return (
          <View
            key={index}
            aria-hidden
            importantForAccessibility="no-hide-descendants"
            style={[styles.box, invalid && styles.invalid, isNext && styles.next]}
          >
            <Text maxFontSizeMultiplier={1.2} style={styles.digit}>
              {value[index] ?? ''}
            </Text>
            {isNext && value[index] === undefined && <Caret />}
          </View>
        );
      })}
      <TextInput
        ref={ref}
        value={value}
        onChangeText={take}
        aria-label={label}
        keyboardType="number-pad"
        inputMode="numeric"
        autoComplete="one-time-code"
        autoCorrect={false}
        spellCheck={false}
        caretHidden
        selectionColor="transparent"
        keyboardAppearance={scheme}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        style={styles.input}
      />
    </View>
  );
}

function Caret() {
  const styles = useStyles();
  const isReduced = useReducedMotion();
  const opacity = useSharedValue(1);
  useEffect(() => {
    if (isReduced) return;
    const blink = withSequence(
      withDelay(CARET_ON, withTiming(0, AT_ONCE)),
      withDelay(CARET_OFF, withTiming(1, AT_ONCE)),
    );
    opacity.set(withRepeat(blink, -1));
    return () => cancelAnimation(opacity);
  }, [opacity, isReduced]);
  const blinking = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return <Animated.View style={[styles.caret, blinking]} />;
}

const useStyles = createThemedStyles((colors) => ({
  row: { flexDirection: 'row', gap: 6 },
  box: {
    flex: 1,
    maxWidth: 46,
    height: 50,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    borderCurve: 'continuous',
    borderWidth: 1,
    borderColor: colors.input,
    backgroundColor: colors.hover,
  },
  next: { borderColor: colors.foregroundMuted },
  invalid: { borderColor: colors.danger },
  digit: { fontSize: 22, fontWeight: '600', fontVariant: ['tabular-nums'], color: colors.foreground },
  caret: { position: 'absolute', width: 2, height: 22, borderRadius: 1, backgroundColor: colors.foreground },
  // iPhones give no touches to a view that can't be seen at all, so only its ink is clear.
  input: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    bottom: 0,
    padding: 0,
    color: 'transparent',
    caretColor: 'transparent',
    backgroundColor: 'transparent',
    outlineStyle: 'solid',
    outlineWidth: 0,
  } as object,
}));
