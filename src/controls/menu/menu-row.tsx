import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import type { ReactElement } from 'react';
import { Pressable, Text, View } from 'react-native';

import { Icon, type IconPair } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { chosenState } from '../chosen-state';

/** From the panel's edge to what a row shows. */
export const MENU_INSET = 20;

/** One row of a menu. */
export interface MenuItem {
  /** Its identity within its list. */
  key: string;
  label: string;
  /** A smaller line under the label. */
  detail?: string;
  icon?: IconPair['fallback'];
  /** For menus that the system draws. */
  sf?: IconPair['sf'];
  /** Drawn in place of the icon. */
  picture?: { element: ReactElement };
  checked?: boolean;
  disabled?: boolean;
  destructive?: boolean;
  /** A line sets the row off from the one above it. */
  divided?: boolean;
  /** The rows of a submenu. Only rows of the first list have one. */
  children?: readonly MenuItem[];
  onPress?: () => void;
}

export function MenuRow({ item, onPress }: { item: MenuItem; onPress: () => void }) {
  const styles = useStyles();
  const { icon: Glyph, disabled = false, checked = false } = item;
  const ink = disabled ? styles.disabled : item.destructive ? styles.destructive : styles.plain;

  return (
    <Pressable
      role="button"
      aria-disabled={disabled}
      {...chosenState(item.checked)}
      disabled={disabled}
      onPress={onPress}
      style={(state) => [styles.row, standsOut(state) && styles.held]}
    >
      {item.picture ? item.picture.element : Glyph && <Glyph size={20} color={ink.color} />}
      <View style={[styles.words, item.detail ? styles.twoLines : undefined]}>
        <Text numberOfLines={1} style={[styles.label, ink]}>
          {item.label}
        </Text>
        {item.detail ? (
          <Text numberOfLines={1} style={styles.detail}>
            {item.detail}
          </Text>
        ) : null}
      </View>
      {checked && <Icon sf="checkmark" fallback={IconCheck} size={20} ink="foreground" />}
      {item.children && <Icon sf="chevron.right" fallback={IconChevronRight} size={18} ink="foregroundMuted" />}
    </Pressable>
  );
}

/** Whether a row is being pressed. In a browser it may also have the focus or the mouse. */
export const standsOut = ({ pressed, focused, hovered }: { pressed: boolean; focused?: boolean; hovered?: boolean }) =>
  pressed || focused || hovered;

const useStyles = createThemedStyles((colors) => ({
  row: {
    minHeight: 52,
    paddingHorizontal: MENU_INSET,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    // The ground shows the focus; browsers would draw a frame as well.
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  held: { backgroundColor: colors.hover },
  words: { flex: 1, minWidth: 0 },
  twoLines: { paddingVertical: 8 },
  label: typography.body,
  detail: { ...typography.footnote, color: colors.foregroundMuted },
  plain: { color: colors.foreground },
  disabled: { color: colors.foregroundMuted },
  destructive: { color: colors.danger },
}));
