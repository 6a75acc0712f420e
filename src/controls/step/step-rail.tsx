import type { ReactNode } from 'react';
import { View } from 'react-native';

import { useStepStyles } from './step-styles';

/** What belongs to an open step, beside a thin line. */
export function StepRail({ children, tight = false }: { children?: ReactNode; tight?: boolean }) {
  const styles = useStepStyles();
  return (
    <View style={[styles.rail, tight && styles.railTight]}>
      <View style={styles.railLine} />
      {children}
    </View>
  );
}
