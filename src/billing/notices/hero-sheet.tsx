/*
 * Provides the frame of a sheet with one big thing on top, and the pieces to fill its panel.
 * HeroSheet stacks the caller's panel, the words and the buttons; HeroPanel, HeroFigure and
 * HeroFoot are put together by the caller and passed in as the hero. All four draw on one set of
 * themed styles, in which the panel is filled with the primary colour and its text uses the
 * matching foreground.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { SheetBox } from '@/controls/sheet/sheet-box';
import { UpdateActions } from '@/controls/sheet/update-actions';
import { withAlpha } from '@/foundation/theme/palettes';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { radius, serif, spacing, typography } from '@/foundation/theme/tokens';
import { FittingText } from '@/platform/fitting-text';

interface HeroSheetProps {
  /** The panel on top. */
  hero: ReactNode;
  title: string;
  /**
   * Null and an empty string both leave out the text, and with it the gap above.
   */
  body: string | null;
  action: string;
  onAction: () => void;
  /**
   * Null also tells the buttons to keep no room for a second one.
   */
  secondary?: string | null;
  onSecondary?: () => void;
}

/**
 * Big type gets the tighter cap: the figure's 88 can grow to 105.6 at most through the system's
 * text size.
 */
const HERO_SCALE = { maxFontSizeMultiplier: 1.2 };
const TEXT_SCALE = { maxFontSizeMultiplier: 1.3 };

/** The inside of a sheet that has one big thing to show. */
export function HeroSheet({
  hero,
  title,
  body,
  action,
  onAction,
  secondary = null,
  onSecondary = () => {},
}: HeroSheetProps) {
  const styles = useStyles();
  const colors = useColors();
  // The bottom inset is added to the sheet's own padding, so the buttons stay clear of the
  // system's bar on devices that have one.
  const insets = useSafeAreaInsets();
  return (
    <SheetBox>
      <View style={[styles.sheet, { paddingBottom: insets.bottom + spacing.lg }]}>
        {hero}
        <View style={styles.words}>
          <Text role="heading" {...TEXT_SCALE} style={styles.title}>
            {title}
          </Text>
          {body && (
            <Text {...TEXT_SCALE} style={styles.body}>
              {body}
            </Text>
          )}
        </View>
        <UpdateActions
          action={action}
          onAction={onAction}
          busy={false}
          decline={secondary}
          onDecline={onSecondary}
          declineRoom={secondary !== null}
          fill={colors.primary}
          ink={colors.primaryForeground}
        />
      </View>
    </SheetBox>
  );
}

/**
 * What goes in here has to use the primaryForeground ink, since the panel is filled with the
 * primary colour.
 */
export function HeroPanel({ children }: { children: ReactNode }) {
  const styles = useStyles();
  return <View style={styles.panel}>{children}</View>;
}

/** The one big thing. */
export function HeroFigure({ label, children }: { label: string; children: string }) {
  // The label is what a screen reader says in place of the bare figure, such as "Limits boosted
  // 2×" for "2×".
  const styles = useStyles();
  return (
    <FittingText least={0.5} aria-label={label} {...HERO_SCALE} style={styles.figure}>
      {children}
    </FittingText>
  );
}

export function HeroFoot({ start, end }: { start: string | null; end: string | null }) {
  const styles = useStyles();
  // Returning nothing matters for the spacing: an empty row would still take up one of the panel's
  // gaps.
  if (!start && !end) return null;
  // The start is drawn even when it is null, because its flex pushes the end to the right edge.
  return (
    <View style={styles.foot}>
      <Text numberOfLines={1} {...HERO_SCALE} style={styles.start}>
        {start}
      </Text>
      {end && (
        <Text numberOfLines={1} {...HERO_SCALE} style={styles.end}>
          {end}
        </Text>
      )}
    </View>
  );
}

/**
 * Stands below the components that use it, which works because they call it only while rendering,
 * after the module has been set up.
 */
const useStyles = createThemedStyles((colors) => ({
  sheet: {
    alignSelf: 'center',
    width: '100%',
    // A tablet's sheets are wider than the panel should be.
    maxWidth: 440,
    gap: spacing.xl,
    paddingTop: spacing.lg,
    paddingHorizontal: spacing.lg,
  },
  words: { gap: spacing.xs, paddingHorizontal: spacing.xs },
  title: { fontSize: 22, lineHeight: 28, fontWeight: '700', letterSpacing: -0.3, color: colors.foreground },
  body: { ...typography.subtitle, color: colors.foregroundMuted },
  panel: {
    gap: spacing.md,
    padding: spacing.lg,
    borderRadius: radius.panel,
    borderCurve: 'continuous',
    backgroundColor: colors.primary,
  },
  figure: {
    fontFamily: serif,
    fontSize: 88,
    lineHeight: 96,
    fontWeight: '700',
    letterSpacing: -2,
    color: colors.primaryForeground,
  },
  foot: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.md },
  start: { ...typography.footnote, flex: 1, color: withAlpha(colors.primaryForeground, 0.72) },
  end: {
    ...typography.footnote,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: colors.primaryForeground,
  },
}));
