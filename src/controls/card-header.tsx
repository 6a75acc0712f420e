import { Children, type ReactNode } from 'react';
import { View } from 'react-native';

import { Icon, type IconPair } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import type { Ground } from './shine/ground';
import { SwapText } from './swap-text';

/** At least. */
export const CARD_HEADER_HEIGHT = 40;
export const CARD_RULE = 1;

/** How long the cover over a card that is being made takes to fade, and with it what comes in beside the content. */
export const COVER_FADE_MS = 350;
/** The cover has faded by then. */
export const COVER_LEAVE_MS = 400;

interface CardHeaderProps {
  icon: IconPair;
  title: string;
  /** The card is still being made. */
  busy?: boolean;
  /** What the header stands on. */
  ground?: Ground;
  /** Actions at the end. */
  children?: ReactNode;
}

/** The line at the top of a card that shows something drawn: a chart, a diagram or the weather. */
export function CardHeader({ icon, title, busy = false, ground = 'surface', children }: CardHeaderProps) {
  const styles = useStyles();
  return (
    <>
      <View style={styles.header}>
        <Icon {...icon} size={16} ink="foregroundMuted" />
        <View style={styles.words}>
          <SwapText text={title} shimmer={busy} ground={ground} maxFontSizeMultiplier={1.4} style={styles.title} />
        </View>
        {Children.toArray(children).length > 0 && <View style={styles.actions}>{children}</View>}
      </View>
      <View style={styles.rule} />
    </>
  );
}

const useStyles = createThemedStyles((colors) => ({
  header: {
    minHeight: CARD_HEADER_HEIGHT,
    paddingLeft: 12,
    paddingRight: 4,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
  },
  words: { flex: 1 },
  title: { ...typography.footnote, fontWeight: '500', color: colors.foreground },
  actions: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  rule: { height: CARD_RULE, backgroundColor: colors.hairline },
}));
