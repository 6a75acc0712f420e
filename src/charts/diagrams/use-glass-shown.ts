import { useState } from 'react';
import { useAnimatedReaction, type SharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

/** Whether buttons of glass show, which can't fade with what they lie on: once an opening has come so far. */
export function useGlassShown(progress: SharedValue<number>, from: number, hidden: boolean): boolean {
  const [isPast, setIsPast] = useState(false);
  useAnimatedReaction(
    () => progress.get() > from,
    (now, before) => {
      if (now !== before) scheduleOnRN(setIsPast, now);
    },
  );
  return isPast && !hidden;
}
