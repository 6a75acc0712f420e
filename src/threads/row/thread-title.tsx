import { useState, type ComponentProps } from 'react';
import { Text } from 'react-native';
import Animated from 'react-native-reanimated';

import { ROW } from '@/controls/list-metrics';
import { usePulse } from '@/controls/use-pulse';
import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';

const DIMMEST = 0.45;

interface Props {
  title: string;
  /** A new title is being written. */
  generating: boolean;
  singleLine?: boolean;
}

/** A thread's title, which pulses while the next one is being written. */
export function ThreadTitle({ title, generating, singleLine = false }: Props) {
  const styles = useStyles();
  const halo = useTextHalo();
  // Most titles never pulse, and there are many of them.
  const [canPulse, setCanPulse] = useState(generating);
  if (generating && !canPulse) setCanPulse(true);

  const text = { numberOfLines: singleLine ? 1 : ROW.titleLines, style: [styles.title, halo], children: title };
  return canPulse ? <Pulsing on={generating} {...text} /> : <Text {...text} />;
}

function Pulsing({ on, style, ...text }: { on: boolean } & ComponentProps<typeof Text>) {
  return <Animated.Text {...text} style={[style, usePulse(on, DIMMEST)]} />;
}

const useStyles = createThemedStyles((colors) => ({
  title: { flex: 1, fontSize: ROW.titleSize, lineHeight: ROW.titleLine, fontWeight: '400', color: colors.foreground },
}));
