import type { ReactNode } from 'react';
import { Platform, Pressable, Text, useWindowDimensions, View, type AccessibilityProps } from 'react-native';

import { GlassSurface } from '@/controls/glass-surface';
import { useTextScale } from '@/foundation/theme/text-scale';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { menuRequest } from '@/platform/menu-request';

import { useReplyInk } from './inks';
import { inlineBox, inlineMark, lineMargins } from './inline-box';
import { InlineIcon } from './inline-icon';
import { DENSE_SCALE, roleShape, type TextRole } from './text-shapes';

interface Props extends Pick<AccessibilityProps, 'accessibilityRole' | 'accessibilityLabel' | 'accessibilityHint'> {
  /** Of the text that the pill stands in. */
  role: TextRole;
  /** The person can select and copy that text. */
  isCopied?: boolean;
  /** Draws the icon at the size given. */
  face: (size: number) => ReactNode;
  label: string;
  maxWidth?: number;
  onPress?: () => void;
  /** Opens a menu. */
  onLongPress?: () => void;
}

const PADDING = 2;

/**
 * An icon and a name in a line of text, which keeps its height. The name is text itself where a phone would copy no other,
 * and on Android, which makes room for a view as if it was a letter.
 */
export const InlinePill = ({ isCopied = false, ...pill }: Props) =>
  Platform.OS === 'android' || (isCopied && Platform.OS !== 'web') ? <Words {...pill} /> : <Pill {...pill} />;

const labelSizeOf = (role: TextRole) => Math.min(15, roleShape(role).fontSize * 0.84);

function Words({ role, face, label, maxWidth: _maxWidth, onPress, onLongPress, ...accessibility }: Props) {
  const ink = useReplyInk();
  return (
    // Without a taker, a long press would end as a tap.
    <Text {...accessibility} onPress={onPress} onLongPress={onLongPress ?? (() => {})}>
      <InlineIcon role={role}>{face}</InlineIcon>
      {'\u00a0'}
      <Text style={[ink.text, ink.codeSpan, { fontSize: labelSizeOf(role), fontWeight: '500' }]}>{label}</Text>
    </Text>
  );
}

function Pill({ role, face, label, maxWidth, onPress, onLongPress, ...accessibility }: Props) {
  const styles = useStyles();
  const { border } = useColors();
  const window = useWindowDimensions();
  const scale = useTextScale(DENSE_SCALE);
  const labelSize = labelSizeOf(role);
  const lineHeight = Math.round(labelSize * 1.28);
  const margins = lineMargins(lineHeight * scale + 2 * PADDING, roleShape(role).fontSize * scale);
  const widest = { ...accessibility, style: { maxWidth: maxWidth ?? window.width - 72 } };
  const pill = (
    <GlassSurface radius={7} fallback={border} rim={false} style={styles.pill}>
      {face(labelSize * scale)}
      <Text
        numberOfLines={1}
        ellipsizeMode="middle"
        maxFontSizeMultiplier={DENSE_SCALE}
        style={[styles.label, { fontSize: labelSize, lineHeight }]}
      >
        {label}
      </Text>
    </GlassSurface>
  );
  return (
    // A browser would stand a button itself on the line without its margins.
    <View {...inlineMark} style={[inlineBox, margins]}>
      {onPress || onLongPress ? (
        <Pressable {...widest} onPress={onPress} {...(onLongPress && menuRequest(onLongPress))}>
          {pill}
        </Pressable>
      ) : (
        <View {...widest}>{pill}</View>
      )}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  pill: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 6, paddingVertical: PADDING },
  label: { flexShrink: 1, marginLeft: 4, fontWeight: '500', color: colors.foreground },
}));
