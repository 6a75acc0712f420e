import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useDerivedValue,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';

import { ALONG, begunWords, wordsAt } from '@/app-state/begun-words';
import { useShellFrame, useShellInsets } from '@/app-state/shell-geometry';
import { showSuggestionsPref } from '@/app-state/show-suggestions';
import { duration, ease } from '@/foundation/motion';
import { useStore, useStorePart, type Store } from '@/foundation/store';
import { spacing } from '@/foundation/theme/tokens';
import { usePageShort } from '@/platform/page-short';
import { ReachableView } from '@/platform/reachable-view';

import { Greeting } from './greeting';
import { MARK_SIZE } from './greeting-mark';
import type { GreetingPick } from './greetings';
import { useLaunchTarget } from './launch-target';
import { STARTERS_GAP, SuggestionList, SUGGESTIONS_HEIGHT } from './suggestion-list';
import { UnsentNote } from './unsent-note';
import { useColumn } from './use-column';

interface HomePageProps {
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

/** The face of a new chat: a greeting and, below it, a few prompts to start with. */
export function HomePage({ greeting, bottomInset, composerRise, ...starters }: HomePageProps) {
  const { width } = useWindowDimensions();
  const { top } = useShellInsets();
  const { left, right } = useShellFrame();
  // A temporary chat keeps the room, so that the greeting stays where it is. A keyboard that makes the page shorter
  // leaves none.
  const isOffered = useStore(showSuggestionsPref);
  const isShort = usePageShort();
  const startersRoom = isOffered && !isShort ? STARTERS_GAP + SUGGESTIONS_HEIGHT : 0;
  const { offset, isPlaced, startersThatFit, measureArea, measureBlock } = useColumn(startersRoom, composerRise, isShort);

  const markY = useDerivedValue(() => top + offset.get() + MARK_SIZE / 2);
  useLaunchTarget(isPlaced, { x: left + (width - left - right) / 2, y: markY, size: MARK_SIZE });

  const placed = useAnimatedStyle(() => ({ transform: [{ translateY: offset.get() }] }));
  return (
    <View onLayout={measureArea} style={[styles.area, { top, bottom: bottomInset, left, right }]}>
      <Animated.View pointerEvents="box-none" style={[styles.column, !isPlaced && styles.unseen, placed]}>
        <View onLayout={measureBlock} style={styles.block}>
          <Greeting pick={greeting} temporary={starters.temporary} />
          {!starters.temporary && <UnsentNote />}
        </View>
        <Starters {...starters} rows={startersThatFit} />
      </Animated.View>
    </View>
  );
}

type StartersProps = Pick<HomePageProps, 'temporary' | 'composerFocus' | 'leaving' | 'onPickSuggestion'> & { rows: number };

function Starters({ temporary, composerFocus, leaving, rows, onPickSuggestion }: StartersProps) {
  const isOffered = useStore(showSuggestionsPref) && !temporary;
  // A suggestion takes the place of what stands in the composer.
  const isWriting = useStorePart(begunWords, () => Boolean(wordsAt(ALONG)?.text.trim()));
  const isShown = !useStore(composerFocus) && !isWriting && !leaving;
  const shown = useDerivedValue(() =>
    withTiming(isShown ? 1 : 0, { duration: isShown ? duration.base : duration.fast, easing: ease }),
  );
  const fading = useAnimatedStyle(() => ({ opacity: shown.get() }));
  return (
    <Animated.View pointerEvents={isShown && isOffered ? 'box-none' : 'none'} style={[styles.starters, fading]}>
      {isOffered && (
        <ReachableView isReachable={!isWriting} style={styles.list}>
          <SuggestionList rows={rows} onPick={onPickSuggestion} />
        </ReachableView>
      )}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  area: { position: 'absolute', pointerEvents: 'box-none' },
  column: { position: 'absolute', top: 0, left: 0, right: 0, alignItems: 'center' },
  unseen: { opacity: 0 },
  block: { alignSelf: 'stretch', alignItems: 'center', gap: spacing.lg, pointerEvents: 'box-none' },
  list: { alignSelf: 'stretch', alignItems: 'center' },
  starters: { alignSelf: 'stretch', alignItems: 'center', marginTop: STARTERS_GAP, height: SUGGESTIONS_HEIGHT },
});
