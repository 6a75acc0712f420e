/*
 * Draws a row with optional words on one side and a switch on the other. The switch shows whether
 * the value from `useUiValue` is truthy, and a flip gives haptic feedback before it passes the new
 * state to the setter. A label or caption without text is left out, and a switch without a label
 * still gets a name for screen readers.
 */
import { StyleSheet, Text, View } from 'react-native';

import { ToggleSwitch } from '@/controls/toggle-switch';
import { detent } from '@/foundation/haptics';
import { useColors } from '@/foundation/theme/theme';

import type { UiPartProps } from '../frame/runtime';
import { useUiText } from '../frame/ui-text';
import { useUiValue } from '../frame/use-ui-value';
import { TAP } from '../measures';
import { UiLabel } from '../pieces/label';
import { writtenValue } from '../scope';
import { detailOf, titleOf } from '../synonyms';
import { isTruthy } from '../ui-values';

export function UiToggle({ node, style }: UiPartProps) {
  const { foreground } = useColors();
  const textOf = useUiText();
  // The value need not be a boolean, which is why `isTruthy` stands between it and the switch: the
  // text "false" shows as on, an empty list as off.
  const [value, setValue] = useUiValue(node, writtenValue(node));
  const label = textOf(titleOf(node));
  const caption = textOf(detailOf(node));
  return (
    <View style={[styles.row, style]}>
      <View style={styles.words}>
        {label ? <Text style={[styles.label, { color: foreground }]}>{label}</Text> : null}
        {caption ? <UiLabel>{caption}</UiLabel> : null}
      </View>
      <ToggleSwitch
        value={isTruthy(value)}
        onChange={(on) => {
          detent();
          setValue(on);
        }}
        accessibilityLabel={label || 'Toggle'}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    minWidth: 0,
    minHeight: TAP,
    // Only a caption of several lines makes it taller.
    paddingVertical: 2,
  },
  words: { flex: 1, minWidth: 0 },
  label: { fontSize: 16, lineHeight: 21 },
});
