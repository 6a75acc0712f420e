import type { ReactNode } from 'react';
import { Text, View } from 'react-native';

import { TwirlMark } from '@/controls/twirl-mark';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { breaksLongWords } from '@/platform/styles';

import { MarkEntrance } from './mark-entrance';

const MARK_SIZE = 52;

interface AuthHeadingProps {
  title: string;
  /** A sentence under the title, which may hold `Emphasis`. */
  intro?: ReactNode;
  /** Shows the product's mark above the title. */
  mark?: boolean;
}

export function AuthHeading({ title, intro, mark = false }: AuthHeadingProps) {
  const styles = useStyles();
  const { foreground } = useColors();
  return (
    <View style={styles.heading}>
      {mark && (
        <MarkEntrance>
          <TwirlMark size={MARK_SIZE} color={foreground} />
        </MarkEntrance>
      )}
      <View style={styles.words}>
        <Text role="heading" aria-level={1} style={styles.title}>
          {title}
        </Text>
        {intro ? <Text style={styles.intro}>{intro}</Text> : null}
      </View>
    </View>
  );
}

/** Sets off an address or a number within the intro. */
export function Emphasis({ children }: { children: string }) {
  return <Text style={useStyles().emphasis}>{children}</Text>;
}

const useStyles = createThemedStyles((colors) => ({
  heading: { alignItems: 'center', gap: spacing.xl, marginBottom: spacing.xxl },
  words: { alignItems: 'center', gap: spacing.sm },
  title: { ...typography.title, textAlign: 'center', color: colors.foreground },
  intro: { ...typography.subtitle, ...breaksLongWords, textAlign: 'center', color: colors.foregroundSoft },
  emphasis: { ...breaksLongWords, fontWeight: '600', color: colors.foreground },
}));
