import { Switch } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

export interface ToggleSwitchProps {
  value: boolean;
  onChange: (value: boolean) => void;
  accessibilityLabel: string;
  disabled?: boolean;
  /** Stands in something that is a switch as a whole: screen readers and keys then pass it by. */
  part?: boolean;
  /** In place of the accent's colours. */
  inks?: { on: string; off: string; thumb: string };
}

/** The system's switch in the accent's colour. Its thumb shows on every accent, white included. */
export function ToggleSwitch({ value, onChange, accessibilityLabel, disabled, part = false, inks }: ToggleSwitchProps) {
  const { primary, primaryForeground, input, switchThumb } = useColors();
  const off = inks?.off ?? input;
  return (
    <Switch
      value={value}
      onValueChange={onChange}
      disabled={disabled}
      accessibilityLabel={accessibilityLabel}
      {...(part && { accessible: false, importantForAccessibility: 'no' })}
      trackColor={{ true: inks?.on ?? primary, false: off }}
      thumbColor={inks?.thumb ?? (value ? primaryForeground : switchThumb)}
      ios_backgroundColor={off}
    />
  );
}
