import { Switch } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

interface Props {
  value: boolean;
  onChange: (value: boolean) => void;
  accessibilityLabel: string;
}

/** The system's switch in the accent's colour. Its thumb must show on every accent, white included. */
export function ToggleSwitch({ value, onChange, accessibilityLabel }: Props) {
  const { primary, primaryForeground, input, switchThumb } = useColors();
  // Browsers know the thumb of a switch that is on by a name of its own.
  const onInBrowser = { activeThumbColor: primaryForeground };
  return (
    <Switch
      {...onInBrowser}
      value={value}
      onValueChange={onChange}
      accessibilityLabel={accessibilityLabel}
      trackColor={{ true: primary, false: input }}
      thumbColor={value ? primaryForeground : switchThumb}
      ios_backgroundColor={input}
    />
  );
}
