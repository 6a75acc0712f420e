import { Switch } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

export interface ToggleSwitchProps {
  value: boolean;
  onChange: (value: boolean) => void;
  accessibilityLabel: string;
}

/** The system's switch in the accent's colour. Its thumb shows on every accent, white included. */
export function ToggleSwitch({ value, onChange, accessibilityLabel }: ToggleSwitchProps) {
  const { primary, primaryForeground, input, switchThumb } = useColors();
  return (
    <Switch
      value={value}
      onValueChange={onChange}
      accessibilityLabel={accessibilityLabel}
      trackColor={{ true: primary, false: input }}
      thumbColor={value ? primaryForeground : switchThumb}
      ios_backgroundColor={input}
    />
  );
}
