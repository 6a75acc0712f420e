/*
 * Draws a card that changes between the form of the current question and the list of answers. A
 * question is live when asking is set and current is found among the questions, and that one flag
 * drives the face, the opening and whether the foot can be reached. The opening is two shared
 * values, one for the shape and one for the opacity of the paper, and the glass and foot stay
 * mounted until the paper has faded back in. Forms come from children by step, so no answers are
 * kept here.
 */
import IconArrowUp from '@tabler/icons-react-native/IconArrowUp';
import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import { useEffect, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useDerivedValue,
  useSharedValue,
  withSpring,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { PillButton } from '@/controls/pill-button';
import { SwapFace } from '@/controls/swap-face';
import { duration, spring } from '@/foundation/motion';
import { createThemedStyles } from '@/foundation/theme/theme';
import type { Question } from '@/message/questions';
import { ReachableView } from '@/platform/reachable-view';

import { QuestionGlass } from './question-glass';
import { AnswerList, type AnswerListProps } from './question-summary';

/**
 * Clamped so that the spring stops at its target. Otherwise the foot would grow past its full
 * height and shrink back.
 */
const MORPH = { ...spring.morph, overshootClamping: true };
const OPEN_RADIUS = 28;
const CLOSED_RADIUS = 20;
/**
 * Both the fixed height of the foot's row and the full height of the box that clips it. They have
 * to be equal for the open foot to show the whole row.
 */
const FOOT = 68;

/**
 * Keeps question ids apart from the other faces: a question with the id "closed" has the face
 * "ask:closed". The same prefix is cut off again to get the id back.
 */
const ASK = 'ask:';

export interface QuestionPanelProps extends AnswerListProps {
  /** The questions can be answered here. */
  asking: boolean;
  /** The question that is asked now. */
  current: Question | undefined;
  busy: boolean;
  /**
   * Turns the main button off when false, except while busy, when the button shows that instead.
   */
  canProceed: boolean;
  onBack: () => void;
  onProceed: () => void;
  /** Draws the form of a step. It is live while it is the one that is asked. */
  children: (step: number, live: boolean) => ReactNode;
}

/** A card that opens into a panel while its questions are asked, and closes over their answers. */
export function QuestionPanel({
  asking,
  current,
  busy,
  canProceed,
  onBack,
  onProceed,
  children,
  ...summary
}: QuestionPanelProps) {
  const styles = useStyles();
  const { questions, answered } = summary;
  // Gives -1 for an id that isn't among the questions, and callers have to check for it.
  const placeOf = (id: string | undefined) => questions.findIndex((question) => question.id === id);
  const index = placeOf(current?.id);
  const isLive = asking && index >= 0;
  const face = isLive ? `${ASK}${current?.id}` : answered ? 'answered' : 'closed';

  const { expansion, paper, hasPanel } = useOpening(isLive);
  // Halfway open, the radius is 20 + 8 * 0.5 = 24. The opacity runs on its own clock, so the paper
  // may be gone before the shape has settled, or after.
  const paperStyle = useAnimatedStyle(() => ({
    opacity: paper.get(),
    borderRadius: CLOSED_RADIUS + (OPEN_RADIUS - CLOSED_RADIUS) * expansion.get(),
  }));

  return (
    <View>
      {hasPanel && <QuestionGlass radius={OPEN_RADIUS} />}
      <Animated.View style={[styles.paper, paperStyle]} />
      <SwapFace face={face} motion="morph">
        {(shown) => {
          // The face to draw may be one that is being left, so the step is looked up from shown
          // and not taken from index. The form of the previous question thus stays itself while it
          // goes, and is told that it isn't live.
          if (!shown.startsWith(ASK)) return <AnswerList {...summary} />;
          const step = placeOf(shown.slice(ASK.length));
          // A question that has since left the list has no step, and nothing is drawn for it.
          return step < 0 ? null : <View style={styles.form}>{children(step, shown === face)}</View>;
        }}
      </SwapFace>
      {hasPanel && (
        <Foot {...{ expansion, isLive, index, busy, canProceed, onBack, onProceed }} count={questions.length} />
      )}
    </View>
  );
}

/** How far the panel is open, and how much of the card's paper shows. The panel stays until the paper is back. */
function useOpening(isLive: boolean) {
  const [isMounted, setIsMounted] = useState(isLive);
  // Set while rendering and not in the effect, so React renders again at once and the glass and
  // foot are there from the first frame of the opening.
  if (isLive && !isMounted) setIsMounted(true);
  // Both values start at their targets, so a panel that is first shown open, or closed, doesn't
  // animate into place.
  const expansion = useSharedValue(isLive ? 1 : 0);
  const paper = useSharedValue(isLive ? 0 : 1);

  useEffect(() => {
    // Nothing to move: a panel that isn't mounted is already closed. This also ends the run that
    // follows the unmounting.
    if (!isMounted) return;
    expansion.set(withSpring(isLive ? 1 : 0, MORPH));
    const close = () => setIsMounted(false);
    paper.set(
      withTiming(isLive ? 0 : 1, { duration: duration.slow }, (isFinished) => {
        'worklet';
        // A fade that is replaced ends with isFinished false, so a panel reopened while closing
        // isn't taken away. The callback runs on the UI thread, and React state has to be set from
        // the other one.
        if (isFinished && !isLive) scheduleOnRN(close);
      }),
    );
  }, [expansion, paper, isLive, isMounted]);

  return { expansion, paper, hasPanel: isMounted };
}

interface FootProps extends Pick<QuestionPanelProps, 'busy' | 'canProceed' | 'onBack' | 'onProceed'> {
  expansion: SharedValue<number>;
  isLive: boolean;
  /**
   * It is -1 once the current question is gone, which can happen while the foot is still closing.
   */
  index: number;
  count: number;
}

function Foot({ expansion, isLive, index, count, busy, canProceed, onBack, onProceed }: FootProps) {
  const styles = useStyles();
  const isLast = index === count - 1;
  const isSeveral = count > 1;
  // The opacity stays at 0 until the panel is half open and then catches up: at 0.75 it is 0.5,
  // with a height of 51. The buttons so don't show while they are mostly clipped.
  const opening = useAnimatedStyle(() => ({
    height: FOOT * Math.max(0, expansion.get()),
    opacity: Math.max(0, 2 * expansion.get() - 1),
  }));
  return (
    <Animated.View style={[styles.foot, opening]}>
      <ReachableView isReachable={isLive} style={styles.row}>
        {index > 0 ? (
          <PillButton label="Back" disabled={busy} onPress={onBack} />
        ) : (
          isSeveral && <View style={styles.blank} />
        )}
        {isSeveral && <Progress isLive={isLive} part={(index + 1) / Math.max(1, count)} />}
        <View style={styles.end}>
          <PillButton
            primary
            label={!isLast ? 'Next' : isSeveral ? 'Send' : 'Send answer'}
            trailing={
              isLast
                ? { sf: 'arrow.up', fallback: IconArrowUp }
                : { sf: 'chevron.right', fallback: IconChevronRight }
            }
            busy={busy}
            disabled={!busy && !canProceed}
            onPress={onProceed}
          />
        </View>
      </ReachableView>
    </Animated.View>
  );
}

/** It stands still once the questions are no longer asked. */
function Progress({ isLive, part }: { isLive: boolean; part: number }) {
  const styles = useStyles();
  const [shown, setShown] = useState(part);
  // Follows the step only while live. Afterwards index can be -1, which makes part 0 and would run
  // the bar back to empty as the panel closes.
  if (isLive && shown !== part) setShown(part);
  const width = useDerivedValue(() => withSpring(shown, spring.glide));
  const fill = useAnimatedStyle(() => ({ width: `${width.get() * 100}%` }));
  return (
    <View style={styles.middle}>
      <View style={styles.track}>
        <Animated.View style={[styles.fill, fill]} />
      </View>
    </View>
  );
}

/**
 * The blank keeps room at the start of the row on the first step, where Back comes later. The form
 * has no padding at its end because the foot follows it directly.
 */
const useStyles = createThemedStyles((colors) => ({
  paper: {
    ...StyleSheet.absoluteFill,
    borderCurve: 'continuous',
    borderWidth: 1,
    borderColor: colors.hairline,
    backgroundColor: colors.card,
    pointerEvents: 'none',
  },
  form: { padding: 16, paddingBottom: 0 },
  foot: { overflow: 'hidden' },
  row: { height: FOOT, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16, gap: 12 },
  blank: { width: 76 },
  middle: { flex: 1, alignItems: 'center' },
  end: { marginLeft: 'auto' },
  track: {
    width: '100%',
    maxWidth: 72,
    height: 3,
    borderRadius: 1.5,
    overflow: 'hidden',
    backgroundColor: colors.hover,
  },
  fill: { height: 3, borderRadius: 1.5, backgroundColor: colors.foreground },
}));
