import type { TextStyle } from 'react-native';

import { MONO } from '@/foundation/theme/mono';
import { useColors } from '@/foundation/theme/theme';
import { serif } from '@/foundation/theme/tokens';

import { useEnv, type KitEnv } from './environment';
import { BODY_FONT } from './fonts';

/** What text looks like in an environment. */
export function textStyleOf(env: KitEnv, fallback: string) {
  const { size, lineHeight, weight, monospaced, serif: isSerif } = env.font ?? BODY_FONT;
  return {
    color: env.ink ?? fallback,
    fontSize: size,
    lineHeight,
    fontWeight: weight,
    ...(monospaced ? { fontFamily: MONO } : isSerif && { fontFamily: serif }),
    ...(env.monospacedDigit && { fontVariant: ['tabular-nums' as const] }),
    ...(env.textAlign && { textAlign: env.textAlign }),
  } satisfies TextStyle;
}

export function useTextStyle() {
  const env = useEnv();
  return textStyleOf(env, useColors().foreground);
}
