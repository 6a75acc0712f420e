/*
 * Shows what a thread asks, one question at a time, with a button that leads to the next step and
 * sends on the last. useQuestionForm holds the step, the choices, the text and the files, and
 * AskingForm only lays them out and passes changes back. On the last step the button has the form
 * collect answers and attachments, which go to the answer function of the asked question. The
 * question scrolls within a height taken from the window, and useMoreBelow decides from its
 * measurements whether an arrow hints at more.
 */
import IconArrowUp from '@tabler/icons-react-native/IconArrowUp';
import IconChevronDown from '@tabler/icons-react-native/IconChevronDown';
import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { Fading } from '@/controls/fading';
import { PillButton } from '@/controls/pill-button';
import { Icon } from '@/foundation/icon';
import { ease } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useSecondTap } from '@/foundation/second-tap';
import { useStillPress } from '@/foundation/still-press';
import { createThemedStyles } from '@/foundation/theme/theme';
import { ReachableView } from '@/platform/reachable-view';

import type { AskedQuestion } from './asked-question';
import { QuestionFiles } from './question-files';
import { QuestionForm } from './question-form';
import { StepDots } from './step-dots';
import { useFollowedQuestion } from './use-followed-question';
import { useQuestionForm } from './use-question-form';
import { useSendAnswers } from './use-send-answers';

const APPEAR = { duration: 220, easing: ease };

/** The part of the window that a question may fill before it scrolls. */
const MOST_OF_WINDOW = 0.4;
/** In points: so much of a low window stays for the thread, the bars and the question's own edges. */
const FOR_OTHERS = 290;
/**
 * The floor for the scrolling part, in points, when the window leaves less. A window 800 high
 * gives 320, its 0.4 share. One of 400 gives 110, since 400 - 290 is less than 160. One of 340
 * would leave 50, so it gets 64.
 */
const LEAST = 64;

/**
 * Spread into the same primary button as SEND, so label and arrow change together on the last
 * step.
 */
const NEXT = { label: 'Next', trailing: { sf: 'chevron.right', fallback: IconChevronRight } } as const;
const SEND = { label: 'Send', trailing: { sf: 'arrow.up', fallback: IconArrowUp } } as const;

interface Props {
  asked: AskedQuestion;
  /** It can be answered. */
  open: boolean;
  unlisted: boolean;
}

/** What a thread asks, one question at a time. */
export function AskingForm({ asked: { threadId, id, questions, ready, noFiles, asker, problem, answer }, open, unlisted }: Props) {
  const styles = useStyles();
  const { height } = useWindowDimensions();
  const isStill = useReducedMotion();
  // The id goes along because what was begun of an answer belongs to this one question. Having an
  // asker means that somebody other than the chat itself asks, and isRefusedLate rests on that
  // alone.
  const form = useQuestionForm(questions, { unlisted, noFiles, askedAs: id, threadId, isRefusedLate: asker !== undefined });
  const { busy, failed, send } = useSendAnswers();
  const { step, count, current } = form;
  // Next and Send share one button in one place, so the step may change under a finger that is
  // still tapping. Both actions therefore go through act, which is given the step.
  const act = useSecondTap(step);
  // It may open right where a finger is about to approve something else.
  const { view, isStill: standsStill, ifStill } = useStillPress();
  // This becomes the ref of the question's form, and is told of the current question, of whether
  // it is open and of who asks.
  const asking = useFollowedQuestion(current, open, asker);
  const { hasMore, measure } = useMoreBelow();
  // While answers are on their way, the problem of the last attempt is neither shown nor
  // announced. It comes back if it still stands when the sending ends.
  const trouble = busy ? undefined : problem;
  useAnnounced(trouble, 'urgent');
  // Stands below the hooks because React needs them in the same order on each render, also when
  // there is no question to show.
  if (!current) return null;

  // A single question is first and last at once: with a count of 1, step 0 already shows Send, and
  // neither Back nor the dots appear.
  const isLast = step === count - 1;
  // Only sending needs complete answers and files that are ready. Next stays enabled without an
  // answer, so a person can look ahead and come back.
  const canSend = open && ready && form.answered && form.filesReady;
  const sendAll = () => {
    // Checked here as well as on the button, because the button isn't disabled while busy, even if
    // canSend has turned false meanwhile.
    if (canSend) void send(() => form.send(({ answers, attachments }) => answer(answers, attachments)));
  };

  // The key on Fading mounts each question anew, so it fades in; the first step and reduced motion
  // go without. The form hears of a failure only when there is no problem text, which keeps one
  // failure from being told twice. Without Back an empty view takes its place, so the primary
  // button stays at the right edge. The foot takes no touches until the form stands still, and
  // ifStill asks again at the press.
  return (
    <ReachableView isReachable={open} style={styles.form}>
      <View style={styles.head}>
        <Text numberOfLines={1} style={styles.heading}>
          {asker && <Text style={styles.asker}>{`${asker} · `}</Text>}
          {current.header?.trim() || (asker ? 'Asks' : 'Question')}
          {current.type === 'multi' && ' · Choose any'}
        </Text>
        {count > 1 && <StepDots step={step} count={count} />}
      </View>
      <View>
        <ScrollView
          scrollsToTop={false}
          showsVerticalScrollIndicator={false}
          alwaysBounceVertical={false}
          keyboardShouldPersistTaps="handled"
          scrollEventThrottle={100}
          onLayout={({ nativeEvent }) => measure({ view: nativeEvent.layout.height })}
          onContentSizeChange={(_, content) => measure({ content })}
          onScroll={({ nativeEvent }) => measure({ offset: nativeEvent.contentOffset.y })}
          style={{ maxHeight: Math.max(LEAST, Math.min(height * MOST_OF_WINDOW, height - FOR_OTHERS)) }}
        >
          <Fading key={current.id} to={1} timing={APPEAR} still={step === 0 || isStill}>
            <QuestionForm
              ref={asking}
              question={current}
              step={step}
              count={count}
              selected={form.selected}
              text={form.text}
              current={open}
              busy={busy}
              failed={failed && !problem}
              onChoose={form.choose}
              onText={form.setText}
              head={false}
              style={styles.question}
            >
              <QuestionFiles
                files={form.files}
                notice={form.notice}
                onPick={form.pick}
                onRemove={form.removeFile}
                onRetry={form.retryFile}
              />
            </QuestionForm>
          </Fading>
        </ScrollView>
        {hasMore && (
          <View aria-hidden style={styles.more}>
            <Icon sf="chevron.down" fallback={IconChevronDown} size={14} ink="foreground" />
          </View>
        )}
      </View>
      {trouble && (
        <Text maxFontSizeMultiplier={1.3} style={styles.problem}>
          {trouble}
        </Text>
      )}
      <View ref={view} style={[styles.foot, !standsStill && styles.untouchable]}>
        {step > 0 ? <PillButton label="Back" disabled={busy} onPress={form.back} /> : <View />}
        <PillButton
          primary
          {...(isLast ? SEND : NEXT)}
          busy={busy}
          disabled={isLast && !busy && !canSend}
          onPress={() => ifStill(() => act(isLast ? sendAll : form.next))}
        />
      </View>
    </ReachableView>
  );
}

/** In points. */
const HIDDEN = 12;

/** Whether choices lie below what shows of a long question. */
function useMoreBelow() {
  // Layout, content size and scrolling are reported by separate events. The ref keeps the last
  // value of each, so one event can be judged with the others' numbers, and storing them causes no
  // render by itself.
  const place = useRef({ view: 0, content: 0, offset: 0 });
  const [hasMore, setHasMore] = useState(false);
  const measure = (next: Partial<typeof place.current>) => {
    // Object.assign writes the new number into the ref's own object and returns that object, so
    // the three values are complete and current.
    const { view, content, offset } = Object.assign(place.current, next);
    // With 320 in view of 500, 180 lie below and the arrow shows. Scrolled by 170, only 10 are
    // left, which isn't more than 12, so it goes. The content may be measured before the view, and
    // a view of 0 would make all of it count as hidden.
    setHasMore(view > 0 && content - view - offset > HIDDEN);
  };
  return { hasMore, measure };
}

/**
 * The arrow lies over the end of the question and takes no touches, so a choice beneath it can
 * still be tapped and scrolled.
 */
const useStyles = createThemedStyles((colors) => ({
  form: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.hairline },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 22,
    marginTop: 16,
    paddingHorizontal: 14,
  },
  heading: { flex: 1, fontSize: 13, fontWeight: '600', color: colors.foregroundSoft },
  asker: { color: colors.foreground },
  more: {
    position: 'absolute',
    bottom: 6,
    alignSelf: 'center',
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
    borderRadius: 14,
    backgroundColor: colors.background,
    pointerEvents: 'none',
  },
  question: { paddingHorizontal: 12, paddingTop: 6 },
  problem: { marginTop: 8, paddingHorizontal: 14, fontSize: 13, color: colors.danger },
  foot: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', padding: 12 },
  untouchable: { pointerEvents: 'none' },
}));
