import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';

import { useStillPress } from '@/foundation/still-press';

import { PillButton } from './pill-button';

/**
 * For what lets something run. It has to stand still before it takes a press: give it what the person agrees to as its key, so
 * that nobody agrees to what has only just come under their finger.
 */
export function StillPill({ onPress, ...button }: ComponentProps<typeof PillButton>) {
  const { view, isStill, ifStill } = useStillPress();
  return (
    <View ref={view} collapsable={false} style={!isStill && styles.untouchable}>
      <PillButton {...button} onPress={() => ifStill(onPress)} />
    </View>
  );
}

const styles = StyleSheet.create({ untouchable: { pointerEvents: 'none' } });
