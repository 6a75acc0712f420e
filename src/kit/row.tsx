import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View, type PressableProps, type Role } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import { radius, spacing } from '@/foundation/theme/tokens';
import { choiceKeys } from '@/platform/choice-keys';
import { menuRequest } from '@/platform/menu-request';

import type { ParsedModifiers } from './parse-modifiers';
import { AxisProvider, SlotProvider, useSlot, type Slot } from './place';
import { isHeld, ripple } from './press-look';
import { useRowActions } from './row-actions';

/** From a card's edge to what its rows show. */
export const ROW_INSET = spacing.lg;

interface RowProps {
  children?: ReactNode;
  onPress?: () => void;
  onLongPress?: () => void;
  disabled?: boolean;
  /** Stands at the end of the row. */
  trailing?: ReactNode;
  parsed?: ParsedModifiers;
  role?: Role;
  label?: string;
  hint?: string;
  state?: Pick<PressableProps, 'aria-checked' | 'aria-expanded'>;
}

/** One row of a card. */
export function RowChrome({
  children,
  onPress,
  onLongPress,
  disabled = false,
  trailing,
  parsed,
  role = 'button',
  label,
  hint,
  state,
}: RowProps) {
  const styles = useStyles();
  const actions = useRowActions();
  const insets = parsed?.rowInsets;
  const style = [
    styles.row,
    insets ? insetStyle(insets) : styles.roomy,
    parsed?.rowBackground !== undefined && { backgroundColor: parsed.rowBackground },
  ];
  const faded = disabled && styles.disabled;
  const inside = (
    <>
      {!insets && <View style={styles.separator} />}
      <View style={[styles.content, faded]}>
        <SlotProvider slot="row">
          <AxisProvider axis="vertical">{children}</AxisProvider>
        </SlotProvider>
      </View>
      {trailing ? <View style={[styles.trailing, faded]}>{trailing}</View> : null}
    </>
  );

  if (!onPress && !onLongPress) {
    return (
      <View {...actions} accessible={actions && true} style={style}>
        {inside}
      </View>
    );
  }
  return (
    <Pressable
      {...actions}
      {...ripple(styles.held.backgroundColor)}
      {...(onLongPress && menuRequest(onLongPress))}
      {...(onPress && role !== 'button' && choiceKeys(onPress))}
      {...state}
      role={role}
      aria-label={label}
      accessibilityHint={hint}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={style}
    >
      {(press) => (
        <>
          {isHeld(press) && <View style={styles.held} />}
          {inside}
        </>
      )}
    </Pressable>
  );
}

// The card's edge lies over as much of its first row.
const insetStyle = ({ top = 0, bottom = 0, leading = 0, trailing = 0 }: NonNullable<ParsedModifiers['rowInsets']>) => ({
  paddingTop: top + StyleSheet.hairlineWidth,
  paddingBottom: bottom,
  paddingLeft: leading,
  paddingRight: trailing,
});

/** A rounded card. What stands in it becomes its rows. */
export function SectionCard({ children }: { children?: ReactNode }) {
  const styles = useStyles();
  return (
    <View style={styles.card}>
      {/* The first row's line goes under the card's edge, so that lines show between rows only. */}
      <View style={styles.lifted}>
        <SlotProvider slot="section">{children}</SlotProvider>
      </View>
    </View>
  );
}

/** Makes a component a row where its place asks for one. */
export function AsRow({ slot, children, ...row }: RowProps & { slot?: Slot }) {
  const around = useSlot();
  const place = slot ?? around;
  if (place !== 'section' && place !== 'form') return children;
  const chrome = <RowChrome {...row}>{children}</RowChrome>;
  return place === 'form' ? <SectionCard>{chrome}</SectionCard> : chrome;
}

const useStyles = createThemedStyles((colors) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    backgroundColor: colors.sheetCard,
    // The card would cut off a browser's focus ring.
    outlineOffset: -3,
  },
  roomy: { minHeight: 52, paddingHorizontal: ROW_INSET, paddingVertical: 12 },
  // Its ground stays, or the card would show a hole.
  disabled: { opacity: 0.45 },
  held: { ...StyleSheet.absoluteFill, backgroundColor: colors.hover },
  separator: {
    position: 'absolute',
    top: 0,
    left: ROW_INSET,
    right: 0,
    height: StyleSheet.hairlineWidth,
    backgroundColor: colors.hairline,
    pointerEvents: 'none',
  },
  content: { flex: 1, minWidth: 0, alignItems: 'flex-start', justifyContent: 'center' },
  trailing: { maxWidth: '60%' },
  card: { borderRadius: radius.panel, borderCurve: 'continuous', overflow: 'hidden' },
  lifted: { marginTop: -StyleSheet.hairlineWidth },
}));
