import IconDeviceDesktop from '@tabler/icons-react-native/IconDeviceDesktop';
import IconSelector from '@tabler/icons-react-native/IconSelector';
import { useState } from 'react';
import { Pressable, Text } from 'react-native';
import Animated from 'react-native-reanimated';

import { MenuSheet } from '@/controls/menu/menu-sheet';
import { Icon } from '@/foundation/icon';
import { usePress } from '@/foundation/press';
import { createThemedStyles } from '@/foundation/theme/theme';

import type { Computer } from '../computers/computer';
import { computerStatus } from '../computers/computer-words';

const TITLE = 'Use another computer';

interface ComputerPickerProps {
  computers: readonly Computer[];
  /** The chosen one's id, which may be of a computer that is gone. */
  value?: string;
  disabled: boolean;
  onChange: (id: string) => void;
}

/** Shows the chosen computer, and lets the person take another. */
export function ComputerPicker({ computers, value, disabled, onChange }: ComputerPickerProps) {
  const [isOpen, setIsOpen] = useState(false);
  const chosen = computers.find(({ id }) => id === value);
  const items = computers.map((computer) => ({
    key: computer.id,
    label: `${computer.name} · ${computerStatus(computer)}`,
    sf: 'desktopcomputer' as const,
    icon: IconDeviceDesktop,
    checked: computer === chosen,
    onPress: () => onChange(computer.id),
  }));
  return (
    <>
      <PickerChip label={chosen?.name ?? 'Choose a computer'} disabled={disabled} onPress={() => setIsOpen(true)} />
      {isOpen && <MenuSheet title={TITLE} items={items} onClose={() => setIsOpen(false)} />}
    </>
  );
}

function PickerChip({ label, disabled, onPress }: { label: string; disabled: boolean; onPress: () => void }) {
  const styles = useStyles();
  const { handlers, scaleStyle } = usePress({ scaleTo: 0.96, haptic: false });
  return (
    <Animated.View style={[styles.box, scaleStyle]}>
      <Pressable
        {...handlers}
        role="button"
        aria-label={`${TITLE}, ${label}`}
        aria-disabled={disabled}
        disabled={disabled}
        hitSlop={4}
        onPress={onPress}
        style={[styles.chip, disabled && styles.disabled]}
      >
        <Text numberOfLines={1} maxFontSizeMultiplier={1.3} style={styles.label}>
          {label}
        </Text>
        <Icon sf="chevron.up.chevron.down" fallback={IconSelector} size={11} weight="semibold" ink="foregroundMuted" />
      </Pressable>
    </Animated.View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  box: { flexShrink: 1, maxWidth: 150 },
  chip: {
    height: 30,
    paddingHorizontal: 10,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    borderRadius: 15,
    backgroundColor: colors.hover,
  },
  disabled: { opacity: 0.5 },
  label: { flexShrink: 1, fontSize: 13, fontWeight: '500', color: colors.foregroundSoft },
}));
