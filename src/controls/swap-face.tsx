import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { smoothOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';

import { Fading } from './fading';
import { FitHeight } from './fit-height';
import { useSwap } from './use-swap';

const COME = { duration: 260, easing: smoothOut };
const GO = { duration: 160, easing: smoothOut };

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
  const { shown, leaving, count } = useSwap(face, null, isReduced);

  return (
    <FitHeight hold="top" motion={motion}>
      <Fading key={`in-${count}`} to={1} timing={COME} still={count === 0 || isReduced}>
        {children(shown)}
      </Fading>
      {leaving && (
        <View key={`out-${count}`} aria-hidden style={styles.leaving}>
          <Fading to={0} timing={GO}>
            {children(leaving.shown)}
          </Fading>
        </View>
      )}
    </FitHeight>
  );
}

const styles = StyleSheet.create({
  leaving: { position: 'absolute', top: 0, left: 0, right: 0, pointerEvents: 'none' },
});
