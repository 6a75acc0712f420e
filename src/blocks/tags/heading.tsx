/*
 * Draws inline children as a heading whose size, colour and line limit come from the node's
 * attributes, and whose alignment comes from UiAlignContext.
 */
import { useContext } from 'react';
import { StyleSheet, Text, type TextStyle } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

import { UiInline } from '../frame/inline';
import { UiAlignContext, type UiPartProps } from '../frame/runtime';
import { useSettingColor } from '../frame/use-setting-color';
import { DISPLAY_TEXT_SCALE } from '../measures';
import { HEADING_SIZES, textSetting } from '../text-settings';

/** Headings from this size on are large enough not to grow much with the phone's text size. */
const LARGE = 24;

export function UiHeading({ node: { attrs, children }, style }: UiPartProps) {
  const { foreground } = useColors();
  const align = useContext(UiAlignContext);
  const setting = textSetting(attrs, { size: 'md', sizes: HEADING_SIZES });
  const color = useSettingColor(setting) ?? foreground;
  // Lies under the setting's own style in the list below, so whatever that leaves out is taken
  // from 'md'.
  const usual = HEADING_SIZES.get('md')!;
  // The size is needed as a number as well, because the inline children are given it and it
  // decides the cap on text scaling. A size of 24 gets DISPLAY_TEXT_SCALE, and 23 gets no cap
  // here.
  const size = setting.style.fontSize ?? usual.fontSize!;
  return (
    <Text
      role="heading"
      numberOfLines={setting.lines}
      maxFontSizeMultiplier={size >= LARGE ? DISPLAY_TEXT_SCALE : undefined}
      style={[styles.heading, { textAlign: align, color }, usual, setting.style, style as TextStyle]}
    >
      <UiInline nodes={children} size={size} />
    </Text>
  );
}

const styles = StyleSheet.create({ heading: { fontWeight: '600', minWidth: 0, maxWidth: '100%' } });
