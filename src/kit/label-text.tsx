import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

import { useEnv, type KitEnv } from './environment';
import { PlainContent } from './place';
import { textStyleOf } from './text-style';

interface LabelTextProps {
  /** Words, or components of the caller's own. */
  label: ReactNode;
  /** Laid over the surrounding environment. */
  env?: Partial<KitEnv>;
  /** Where the environment has no ink. */
  ink?: string;
  lines?: number;
}

/** The label of a control, in the type of its surroundings. */
export function LabelText({ label, env, ink, lines }: LabelTextProps) {
  const around = useEnv();
  const { foreground } = useColors();
  if (typeof label !== 'string' && typeof label !== 'number') return <PlainContent>{label}</PlainContent>;
  return (
    <Text numberOfLines={lines} style={[textStyleOf({ ...around, ...env }, ink ?? foreground), styles.label]}>
      {label}
    </Text>
  );
}

const styles = StyleSheet.create({ label: { flexShrink: 1 } });
