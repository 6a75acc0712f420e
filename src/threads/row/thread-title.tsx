import { useEffect, useState } from 'react';
import { Text } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';

import { ROW } from '@/files/list-metrics';
import { duration } from '@/foundation/motion';
import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';
import { usePageShown } from '@/foundation/visibility';

const DIMMEST = 0.45;
const HALF_PULSE = { duration: 900, easing: Easing.inOut(Easing.quad) };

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

function Pulsing({ on, style, ...text }: { on: boolean } & React.ComponentProps<typeof Text>) {
  const opacity = useSharedValue(1);
  const isShown = usePageShown();

  useEffect(() => {
    if (!on) {
      opacity.set(withTiming(1, { duration: duration.fast }));
    } else if (isShown) {
      opacity.set(withRepeat(withTiming(DIMMEST, HALF_PULSE), -1, true));
    } else {
      opacity.set(1);
    }
    return () => cancelAnimation(opacity);
  }, [on, isShown, opacity]);

  const pulse = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return <Animated.Text {...text} style={[style, pulse]} />;
}

const useStyles = createThemedStyles((colors) => ({
  title: { flex: 1, fontSize: ROW.titleSize, lineHeight: ROW.titleLine, fontWeight: '400', color: colors.foreground },
}));
