import IconEye from '@tabler/icons-react-native/IconEye';
import IconEyeOff from '@tabler/icons-react-native/IconEyeOff';
import { useEffect, useState, type Ref } from 'react';
import {
  Platform,
  Pressable,
  StyleSheet,
  Text,
  TextInput,
  View,
  type TextInputProps,
  type TextStyle,
} from 'react-native';
import Animated, {
  useAnimatedStyle,
  useDerivedValue,
  useSharedValue,
  withSequence,
  withSpring,
  withTiming,
} from 'react-native-reanimated';

import { Icon } from '@/foundation/icon';
import { duration, ease, spring } from '@/foundation/motion';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { radius, size, spacing, typography } from '@/foundation/theme/tokens';
import { secretField } from '@/platform/secret-field';
import { keepsFieldFocus } from '@/platform/small-differences';

import { useAnnounced } from './announced';
import { fieldInks } from './field-inks';
import { MESSAGE_IN, MESSAGE_OUT, REFLOW } from './message-motion';

/** From the field's edge to its text, and to all that is set in line with it. */
export const FIELD_INSET = spacing.lg + spacing.xs;

export interface TextFieldProps extends Omit<TextInputProps, 'style' | 'secureTextEntry'> {
  ref?: Ref<TextInput>;
  /** Stands under the field in place of the hint. */
  error?: string;
  hint?: string;
  /** Hides the text until the person asks to see it. */
  secure?: boolean;
  /** The field's own colour, if not that of surfaces. */
  fill?: string;
  inputStyle?: TextStyle;
}

/** A capsule to type into, with a line under it for an error or a hint. */
export function TextField({
  ref,
  error,
  hint,
  secure = false,
  fill,
  inputStyle,
  accessibilityLabel,
  ...input
}: TextFieldProps) {
  const colors = useColors();
  const styles = useStyles();
  const [isRevealed, setRevealed] = useState(false);
  const shakeStyle = useShake(error);
  const isAlarmed = Boolean(error);
  const alarm = useDerivedValue(() => withTiming(isAlarmed ? 1 : 0, { duration: duration.fast, easing: ease }));
  const alarmStyle = useAnimatedStyle(() => ({ opacity: alarm.get() }));

  return (
    <View>
      <Animated.View layout={REFLOW}>
        <Animated.View style={[styles.capsule, fill !== undefined && { backgroundColor: fill }, shakeStyle]}>
          <Animated.View style={[styles.alarm, alarmStyle]} />
          <TextInput
            ref={ref}
            aria-label={accessibilityLabel ?? input.placeholder}
            placeholderTextColor={colors.foregroundMuted}
            {...fieldInks(colors)}
            blurOnSubmit={Platform.OS === 'web' ? false : undefined}
            {...input}
            secureTextEntry={secure && !isRevealed}
            {...(secure && secretField.mark)}
            style={[styles.input, inputStyle]}
          />
          {secure && <RevealToggle isRevealed={isRevealed} onPress={() => setRevealed(!isRevealed)} />}
        </Animated.View>
      </Animated.View>
      <Note error={error} hint={hint} />
    </View>
  );
}

/** Shakes its view sideways each time another error is given. */
function useShake(error: string | undefined) {
  const shake = useSharedValue(0);
  useEffect(() => {
    if (!error) return;
    shake.set(
      withSequence(
        withTiming(-7, { duration: 55 }),
        withTiming(7, { duration: 70 }),
        withTiming(-3.5, { duration: 60 }),
        withSpring(0, spring.press),
      ),
    );
  }, [error, shake]);
  return useAnimatedStyle(() => ({ transform: [{ translateX: shake.get() }] }));
}

function RevealToggle({ isRevealed, onPress }: { isRevealed: boolean; onPress: () => void }) {
  return (
    <Pressable
      {...keepsFieldFocus}
      role="button"
      aria-label={isRevealed ? 'Hide password' : 'Show password'}
      hitSlop={spacing.md}
      onPress={onPress}
    >
      <Icon
        sf={isRevealed ? 'eye.slash' : 'eye'}
        fallback={isRevealed ? IconEyeOff : IconEye}
        size={20}
        ink="foregroundMuted"
      />
    </Pressable>
  );
}

/** Every new error comes in anew; a hint is simply there. */
function Note({ error, hint }: { error?: string; hint?: string }) {
  const styles = useStyles();
  useAnnounced(error, 'urgent');
  if (error) {
    return (
      <Animated.View key={error} entering={MESSAGE_IN} exiting={MESSAGE_OUT} layout={REFLOW}>
        <Text style={[styles.note, styles.error]}>{error}</Text>
      </Animated.View>
    );
  }
  if (!hint) return null;
  return (
    <Animated.View key="hint" exiting={MESSAGE_OUT} layout={REFLOW}>
      <Text style={styles.note}>{hint}</Text>
    </Animated.View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  capsule: {
    // It grows with the phone's text size.
    minHeight: size.control,
    borderRadius: radius.control,
    paddingHorizontal: FIELD_INSET,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    backgroundColor: colors.surface,
  },
  alarm: {
    ...StyleSheet.absoluteFill,
    borderRadius: radius.control,
    backgroundColor: colors.dangerSoft,
    pointerEvents: 'none',
  },
  input: {
    ...typography.body,
    // A single line stands in the middle by itself; a line height would push it down on iPhones.
    lineHeight: undefined,
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    padding: 0,
    color: colors.foreground,
    // Browsers would frame the focused input within the capsule.
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  note: {
    ...typography.footnote,
    marginTop: spacing.xs + 2,
    marginHorizontal: FIELD_INSET,
    color: colors.foregroundMuted,
  },
  error: { color: colors.danger },
}));
