import IconCircleXFilled from '@tabler/icons-react-native/IconCircleXFilled';
import IconSearch from '@tabler/icons-react-native/IconSearch';
import IconX from '@tabler/icons-react-native/IconX';
import { useEffect, useRef, useState, type RefObject } from 'react';
import { Pressable, TextInput, View } from 'react-native';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { DOCK_BAR_HEIGHT, DOCK_KEYBOARD_GAP, useDockBottom } from '@/app-state/shell-geometry';
import { Arriving, type Start } from '@/controls/arriving';
import { GlassCircleButton } from '@/controls/glass-circle-button';
import { GlassSurface } from '@/controls/glass-surface';
import { Icon } from '@/foundation/icon';
import { useKeyboardLift } from '@/foundation/keyboard-lift';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import { onBackButton } from '@/platform/back-button';
import { passKeys } from '@/platform/key-place';
import { realKeyboard } from '@/platform/real-keyboard';
import { useSteadyCallback } from '@/platform/steady-callback';

const BELOW = 16;
const FROM: Start = { x: -56, scale: 0.9 };

interface Props {
  value: string;
  onChangeText: (value: string) => void;
  /** Opens what was found first. */
  onSubmit: () => void;
  onClose: () => void;
  /** From 0, with the list in view, to 1, with the chat in view. */
  progress: SharedValue<number>;
  /** The list stays beside the chat. */
  docked: boolean;
  visible: boolean;
}

/** The field of a search, which rides on the keyboard. */
export function SearchBar({ value, onChangeText, onSubmit, onClose, progress, docked, visible }: Props) {
  const input = useRef<TextInput>(null);
  const close = () => {
    input.current?.blur();
    onClose();
  };
  const back = useSteadyCallback(() => {
    close();
    return true;
  });
  // A search may begin while the list is still on its way in.
  const [hasArrived, setHasArrived] = useState(visible);
  if (visible && !hasArrived) setHasArrived(true);
  const isThere = visible || !hasArrived;
  // The way back ends the search before it leaves the list.
  useEffect(() => (isThere ? onBackButton(() => back()) : undefined), [back, isThere]);
  const dockBottom = useDockBottom();
  const keyboard = useKeyboardLift();
  const place = useAnimatedStyle(() => {
    const height = keyboard.height.get();
    const leaving = docked ? 0 : progress.get() * (dockBottom + DOCK_BAR_HEIGHT + BELOW - height);
    return {
      transform: [{ translateY: height + keyboard.progress.get() * (dockBottom - DOCK_KEYBOARD_GAP) + leaving }],
    };
  });

  return (
    <Animated.View style={[bar, { bottom: dockBottom }, place]}>
      <Arriving from={FROM} style={row}>
        <Pressable accessible={false} tabIndex={-1} onPress={() => input.current?.focus()} style={field}>
          <GlassSurface radius={DOCK_BAR_HEIGHT / 2} style={pill}>
            <SearchBarFace
              ref={input}
              value={value}
              onChangeText={onChangeText}
              onEscape={close}
              onSubmit={onSubmit}
              label="Search threads"
              autoFocus
            />
          </GlassSurface>
        </Pressable>
        <GlassCircleButton label="Close search" size={DOCK_BAR_HEIGHT} onPress={close}>
          <Icon sf="xmark" fallback={IconX} size={19} ink="foreground" />
        </GlassCircleButton>
      </Arriving>
    </Animated.View>
  );
}

interface FaceProps {
  ref: RefObject<TextInput | null>;
  value: string;
  onChangeText: (value: string) => void;
  onEscape?: () => void;
  onSubmit?: () => void;
  /** Read out by assistive technology. */
  label: string;
  autoFocus?: boolean;
}

export function SearchBarFace({ ref, value, onChangeText, onEscape, onSubmit, label, autoFocus = false }: FaceProps) {
  const styles = useStyles();
  const { colors, scheme } = useTheme();
  const clear = () => {
    onChangeText('');
    passKeys(ref);
  };
  return (
    <View style={styles.face}>
      <Icon sf="magnifyingglass" fallback={IconSearch} size={18} weight="medium" ink="foregroundMuted" />
      <TextInput
        ref={ref}
        value={value}
        onChangeText={onChangeText}
        onKeyPress={(event) => {
          if (!onEscape || !realKeyboard.asksToLeave(event)) return;
          event.preventDefault();
          onEscape();
        }}
        aria-label={label}
        autoFocus={autoFocus}
        placeholder="Search"
        placeholderTextColor={colors.foregroundMuted}
        returnKeyType="search"
        blurOnSubmit={!realKeyboard.isUsed()}
        // The key of a keyboard on the screen puts it away: what was found is to be read.
        onSubmitEditing={realKeyboard.isUsed() ? onSubmit : undefined}
        autoCapitalize="none"
        autoCorrect={false}
        keyboardAppearance={scheme}
        selectionColor={colors.foreground}
        cursorColor={colors.foreground}
        style={styles.input}
      />
      {value !== '' && (
        <Pressable role="button" aria-label="Clear search" hitSlop={spacing.sm} onPress={clear}>
          <Icon sf="xmark.circle.fill" fallback={IconCircleXFilled} size={18} ink="foregroundMuted" />
        </Pressable>
      )}
    </View>
  );
}

const bar = { position: 'absolute', left: spacing.md, right: spacing.md } as const;
const row = { flexDirection: 'row', gap: spacing.md } as const;
const field = { flex: 1 } as const;
const pill = { height: DOCK_BAR_HEIGHT, justifyContent: 'center' } as const;

const useStyles = createThemedStyles((colors) => ({
  face: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, paddingHorizontal: spacing.lg },
  input: {
    flex: 1,
    minWidth: 0,
    height: 24,
    paddingVertical: 0,
    fontSize: 17,
    textAlignVertical: 'center',
    color: colors.foreground,
    // The pill shows that it is being typed in; browsers would draw a frame as well.
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
}));
