import IconDots from '@tabler/icons-react-native/IconDots';
import { useState, type ReactNode } from 'react';
import { Pressable } from 'react-native';

import { GlassCircleButton } from '@/controls/glass-circle-button';
import { GlassSurface } from '@/controls/glass-surface';
import type { MenuItem } from '@/controls/menu/menu-row';
import { MenuSheet } from '@/controls/menu/menu-sheet';
import { tap } from '@/foundation/haptics';
import { Icon, type IconPair } from '@/foundation/icon';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';

const GLYPH = 18;
/** A cell's width for its height. */
const CELL_SHARE = 0.92;

interface Props {
  /** Read out by assistive technology. */
  label: string;
  title: string;
  items: readonly MenuItem[];
  size: number;
  /** Stands beside the dots. */
  action?: IconPair & { label: string; onPress: () => void };
}

/** Three dots that open a menu. */
export function CornerMenu({ label, title, items, size, action }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  const { foreground } = useColors();
  const open = () => setIsOpen(true);
  const dots = <IconDots size={GLYPH} strokeWidth={2} color={foreground} />;
  return (
    <>
      {action ? (
        <GlassSurface interactive radius={size / 2} style={pill}>
          <Cell label={label} size={size} onPress={open}>
            {dots}
          </Cell>
          <Cell
            label={action.label}
            size={size}
            onPress={() => {
              tap();
              action.onPress();
            }}
          >
            <Icon sf={action.sf} fallback={action.fallback} size={GLYPH} ink="foreground" />
          </Cell>
        </GlassSurface>
      ) : (
        <GlassCircleButton label={label} size={size} haptic={false} onPress={open}>
          {dots}
        </GlassCircleButton>
      )}
      {isOpen && <MenuSheet title={title} items={items} onClose={() => setIsOpen(false)} />}
    </>
  );
}

interface CellProps {
  label: string;
  size: number;
  onPress: () => void;
  children: ReactNode;
}

function Cell({ label, size, onPress, children }: CellProps) {
  const styles = useStyles();
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [styles.cell, { width: Math.round(size * CELL_SHARE), height: size }, pressed && styles.held]}
    >
      {children}
    </Pressable>
  );
}

const pill = { flexDirection: 'row', overflow: 'hidden' } as const;

const useStyles = createThemedStyles((colors) => ({
  cell: { alignItems: 'center', justifyContent: 'center' },
  held: { backgroundColor: colors.glassPress },
}));
