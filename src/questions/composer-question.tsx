import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import Animated, { useAnimatedStyle, withTiming } from 'react-native-reanimated';

import { FitHeight } from '@/controls/fit-height';
import { duration, ease } from '@/foundation/motion';
import { holdTouchesHere } from '@/platform/taps';

import { noteQuestionRoom, useAskedQuestion } from './asked-question';
import { AskingForm } from './asking-form';

const FADE = { duration: duration.fast, easing: ease };

interface Props {
  /** Null for a chat that has no thread yet. */
  threadId: string | null;
  /** The thread's lock is shut. */
  isShut?: boolean;
  /** The thread that the shell is moving away from, as long as it still draws it. */
  leaving?: string | null;
  /** Told each height that the box sets out for. */
  onTarget?: (height: number) => void;
  /** The chat is not saved, so its files stay out of the library. */
  unlisted?: boolean;
}

/**
 * The question that the composer's thread asks, to be answered above the field. What was answered, or belongs to a chat
 * that is being left, stays drawn while its room closes.
 */
export function ComposerQuestion({ threadId, isShut = false, leaving = null, onTarget, unlisted = false }: Props) {
  const asked = useAskedQuestion(threadId);
  const [held, setHeld] = useState(asked);
  if (asked && asked !== held) setHeld(asked);
  // Its words would be there to read until its room has closed.
  if (isShut && !asked && held) setHeld(null);

  const isOut = held !== null && held.threadId === leaving;
  const shown = held !== null && (held.threadId === threadId || isOut) ? held : null;
  const isOpen = !isOut && asked !== null && asked.id === shown?.id;

  // The next question comes to lie there, with what was begun for it: the second tap of two would send that.
  const askedId = asked?.id;
  useLayoutEffect(() => (askedId === undefined ? undefined : () => holdTouchesHere()), [askedId]);

  // The next thread's question may need just as much room, which the box has no reason to tell again.
  const height = useRef(0);
  useEffect(() => noteQuestionRoom(threadId, height.current), [threadId]);

  const fading = useAnimatedStyle(() => ({ opacity: withTiming(isOut ? 0 : 1, FADE) }));

  return (
    <FitHeight
      open={isOpen}
      hold="bottom"
      onTarget={(target) => {
        height.current = target;
        noteQuestionRoom(threadId, target);
        onTarget?.(target);
      }}
    >
      {shown && (
        <Animated.View aria-hidden={!isOpen} style={fading}>
          <AskingForm key={`${shown.threadId}:${shown.id}`} asked={shown} open={isOpen} unlisted={unlisted} />
        </Animated.View>
      )}
    </FitHeight>
  );
}
