import { useEffect, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Easing } from 'react-native-reanimated';

import { useReducedMotion } from '@/foundation/reduced-motion';

import { Fading } from './fading';
import { FitHeight } from './fit-height';

const SMOOTH_OUT = Easing.bezier(0.22, 1, 0.36, 1);
const COME = { duration: 260, easing: SMOOTH_OUT };
const GO = { duration: 160, easing: SMOOTH_OUT };
/** The old face has faded by then. */
const GONE_MS = 180;

interface Props {
  /** Names what is shown. */
  face: string;
  /** Draws a face. */
  children: (face: string) => ReactNode;
  motion?: 'glide' | 'morph';
}

/** Shows one of several faces. When it changes, the old one fades out over the new one, and the height follows. */
export function SwapFace({ face, children, motion }: Props) {
  const isReduced = useReducedMotion();
  const [swap, setSwap] = useState({ shown: face, leaving: null as string | null, count: 0 });
  if (face !== swap.shown) {
    setSwap({ shown: face, leaving: isReduced ? null : swap.shown, count: swap.count + 1 });
  }

  const { shown, leaving, count } = swap;
  useEffect(() => {
    if (leaving === null) return undefined;
    const timer = setTimeout(() => setSwap((now) => ({ ...now, leaving: null })), GONE_MS);
    return () => clearTimeout(timer);
  }, [leaving, count]);

  return (
    <FitHeight hold="top" motion={motion}>
      <Fading key={`in-${count}`} to={1} timing={COME} still={count === 0 || isReduced}>
        {children(shown)}
      </Fading>
      {leaving !== null && (
        <View key={`out-${count}`} aria-hidden style={styles.leaving}>
          <Fading to={0} timing={GO}>
            {children(leaving)}
          </Fading>
        </View>
      )}
    </FitHeight>
  );
}

const styles = StyleSheet.create({
  leaving: { position: 'absolute', top: 0, left: 0, right: 0, pointerEvents: 'none' },
});
