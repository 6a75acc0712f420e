/*
 * Turns an element's attributes into one text look and hands it down to the children, so the
 * wrapper itself carries only layout. The setting is worked out again only when the attribute map
 * is replaced.
 */
import { useMemo } from 'react';
import { View } from 'react-native';

import type { UiPartProps } from '../frame/runtime';
import { UiChildren } from '../frame/ui-children';
import { useSettingColor } from '../frame/use-setting-color';
import { textSetting } from '../text-settings';

export function UiText({ node: { attrs, children }, style }: UiPartProps) {
  const setting = useMemo(() => textSetting(attrs), [attrs]);
  const color = useSettingColor(setting);
  return (
    <View style={[{ gap: 8, minWidth: 0, maxWidth: '100%' }, style]}>
      <UiChildren nodes={children} look={{ style: setting.style, color, lines: setting.lines }} />
    </View>
  );
}
