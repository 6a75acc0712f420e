import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDerivedValue, useSharedValue } from 'react-native-reanimated';

import { useReducedMotion } from '@/foundation/reduced-motion';
import { useScheme } from '@/foundation/theme/scheme';
import { LetterLight } from '@/platform/letter-light';

import { useShineProgress } from './shine/shine-progress';
import { stepLine } from './step/step-line';

const CLEAR = '#ffffff00';
const PEAK = { light: '#ffffff99', dark: '#ffffffff' } as const;
const PLACES = [0.18, 0.5, 0.82] as const;
/** Far out of sight, until the text's width is known. */
const PARKED = -1000;

interface PhaseTextProps {
  active: boolean;
  /** The text. It is drawn a second time for the light. */
  children: ReactElement;
}

/** A text of something under way: a light runs through its letters, again and again. */
export function PhaseText({ active, children }: PhaseTextProps) {
  const isReduced = useReducedMotion();
  return (
    <View style={styles.box}>
      {children}
      {active && !isReduced && <Highlight>{children}</Highlight>}
    </View>
  );
}

function Highlight({ children }: { children: ReactElement }) {
  const scheme = useScheme();
  const progress = useShineProgress();
  const width = useSharedValue(0);
  const shift = useDerivedValue(() => (width.get() > 0 ? (2 * progress.get() - 1) * width.get() : PARKED));
  return (
    <LetterLight
      whites={[CLEAR, PEAK[scheme], CLEAR]}
      places={PLACES}
      shift={shift}
      onLayout={({ nativeEvent }) => width.set(nativeEvent.layout.width)}
    >
      {children}
    </LetterLight>
  );
}

const styles = StyleSheet.create({
  // Its letters stand there twice, or each on its own: a mouse that begins on them selects what is around.
  box: { ...stepLine.words, maxWidth: '100%', userSelect: 'none', pointerEvents: 'none' },
});
