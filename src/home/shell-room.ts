import { useState } from 'react';
import { useDerivedValue, withSpring } from 'react-native-reanimated';

import { openHold } from '@/app-state/open-hold';
import { DOCK_KEYBOARD_GAP, useDockBottom } from '@/app-state/shell-geometry';
import { useKeyboardLift } from '@/foundation/keyboard-lift';
import { spring } from '@/foundation/motion';
import { useStore } from '@/foundation/store';
import { spacing } from '@/foundation/theme/tokens';

import { composerRiseAtFull } from './page/column';
import type { Shell } from './shell';

/** The room that the chat leaves to the composer. */
export function useChatRoom({ composerHeights, planHeight, planRoom }: Shell) {
  const dockBottom = useDockBottom();
  const { all, field } = useStore(composerHeights);
  const plan = useStore(planHeight);
  const below = dockBottom + spacing.sm;
  const others = all - field;
  // A thread that is still hidden stands in its place when it shows.
  const liveOthers = useDerivedValue(() => (openHold.get() > 0 ? others : withSpring(others, spring.glide)));
  const liveBottomInset = useDerivedValue(() => below + liveOthers.get() + field + planRoom.get());
  return {
    bottomInset: all + plan + below,
    liveBottomInset,
    draftHeight: field,
    keyboardOffset: dockBottom - DOCK_KEYBOARD_GAP,
  };
}

/** The room that the page of a new chat leaves. It stays as it is while the page fades. */
export function useHomeRoom({ composerHeights }: Shell, isLeaving: boolean) {
  const dockBottom = useDockBottom();
  const { all, question } = useStore(composerHeights);
  const now = all - question + dockBottom + spacing.sm;
  const [kept, setKept] = useState(now);
  if (!isLeaving && kept !== now) setKept(now);

  const { height, progress } = useKeyboardLift();
  const composerRise = useDerivedValue(() =>
    composerRiseAtFull(-height.get(), progress.get(), dockBottom - DOCK_KEYBOARD_GAP),
  );
  return { bottomInset: isLeaving ? kept : now, composerRise };
}
