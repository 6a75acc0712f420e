/*
 * Draws the menu's rows for choosing a computer: one names the current computer and toggles the
 * list, the others are the list itself. None of them keeps state. Whether the list is open and how
 * the chevron looks come in as props, and `computerChoices` decides which choices there are. A
 * press acts on the option first and then reports through `onDone`.
 */
import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import IconCircleMinus from '@tabler/icons-react-native/IconCircleMinus';
import IconDeviceDesktop from '@tabler/icons-react-native/IconDeviceDesktop';
import type { ComponentProps } from 'react';
import Animated from 'react-native-reanimated';

import type { ComputerOption } from '@/code/computers/use-computer-option';
import { Icon } from '@/foundation/icon';

import { MenuRow } from './menu-row';
import { computerChoices } from './menu-shape';

interface RowProps {
  computer: ComputerOption;
  open: boolean;
  /**
   * Comes from the owner and goes on an animated view, so the chevron can follow a motion that
   * this row knows nothing of.
   */
  chevronStyle: ComponentProps<typeof Animated.View>['style'];
  onToggle: () => void;
}

/** Names the computer that the chat runs on, and drops the others down. */
export function ComputerRow({ computer, open, chevronStyle, onToggle }: RowProps) {
  return (
    <MenuRow
      label="Computer"
      glyph={<Icon sf="desktopcomputer" fallback={IconDeviceDesktop} size={22} ink="foreground" />}
      value={computer.current?.name}
      expanded={open}
      trailing={
        <Animated.View style={chevronStyle}>
          <Icon sf="chevron.right" fallback={IconChevronRight} size={13} weight="semibold" ink="foregroundMuted" />
        </Animated.View>
      }
      onPress={onToggle}
    />
  );
}

export function ComputerChoices({ computer: option, onDone }: { computer: ComputerOption; onDone: () => void }) {
  return computerChoices(option).map((choice) => {
    if (choice.kind === 'stop') {
      return (
        <MenuRow
          key="stop"
          label="Stop using this computer"
          glyph={<Icon sf="minus.circle" fallback={IconCircleMinus} size={22} ink="foreground" />}
          onPress={() => {
            option.stop();
            onDone();
          }}
        />
      );
    }
    // Past the stop branch, what is left of the union carries a computer.
    const { computer, on, reachable } = choice;
    return (
      <MenuRow
        key={`computer:${computer.id}`}
        label={computer.name}
        glyph={null}
        value={reachable ? undefined : 'Offline'}
        yields="label"
        selected={on}
        disabled={!reachable}
        trailing={on && <Icon sf="checkmark" fallback={IconCheck} size={15} weight="semibold" ink="foreground" />}
        onPress={() => {
          // The computer in use is not chosen a second time, but a press on it still calls
          // `onDone`.
          if (!on) option.use(computer);
          onDone();
        }}
      />
    );
  });
}
