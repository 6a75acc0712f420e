import { Text, useWindowDimensions, View } from 'react-native';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { KorvuMark } from '@/controls/korvu-mark';
import { useKeyboardLift } from '@/foundation/keyboard-lift';
import type { Store } from '@/foundation/store';
import { createThemedStyles, useColors, useTextHalo } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { useShellFrame, useShellInsets } from '../shell-geometry';
import { columnOffset } from './column';
import { GREETINGS, TAGLINES, type GreetingPick } from './greetings';

const MARK_SIZE = 40;
const BLOCK = MARK_SIZE + spacing.lg + typography.greeting.lineHeight;

export interface HomePageProps {
  greeting: GreetingPick;
  temporary: boolean;
  composerFocus: Store<boolean>;
  /** The first message is on its way, and the page is about to give way to it. */
  leaving: boolean;
  /** Room for the composer. */
  bottomInset: number;
  /** How far the composer will stand above its place once the keyboard is up. */
  composerRise: SharedValue<number>;
  onPickSuggestion: (prompt: string) => void;
}

/** The face of a new chat. */
export function HomePage({ greeting, temporary, bottomInset, composerRise }: HomePageProps) {
  const styles = useStyles();
  const colors = useColors();
  const halo = useTextHalo();
  const { height } = useWindowDimensions();
  const { top } = useShellInsets();
  const { left, right } = useShellFrame();
  const { progress } = useKeyboardLift();
  const area = height - top - bottomInset;
  const column = useAnimatedStyle(() => ({
    transform: [{ translateY: columnOffset(area, BLOCK, 0, composerRise.get(), progress.get()) }],
  }));
  const words = temporary ? TAGLINES[greeting.tagline] : GREETINGS[greeting.greeting]?.replace(/,? ?\{name\}/, '');

  return (
    <View style={[styles.area, { top, bottom: bottomInset, left, right }]}>
      <Animated.View style={[styles.column, column]}>
        <KorvuMark size={MARK_SIZE} color={colors.foreground} />
        <Text role="heading" style={[styles.words, halo]}>
          {words}
        </Text>
      </Animated.View>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  area: { position: 'absolute', pointerEvents: 'box-none' },
  column: { alignItems: 'center', gap: spacing.lg, paddingHorizontal: spacing.xl },
  words: { ...typography.greeting, color: colors.foreground, textAlign: 'center' },
}));
