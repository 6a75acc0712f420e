import type { ReactNode } from 'react';
import { Pressable, Text, useWindowDimensions, View, type AccessibilityProps } from 'react-native';

import { GlassSurface } from '@/controls/glass-surface';
import { useTextScale } from '@/foundation/theme/text-scale';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { menuRequest } from '@/platform/menu-request';

import { AmongWords, inlineBox, inlineMark, lineMargins } from './inline-box';
import { DENSE_SCALE } from './text-shapes';

interface Props extends Pick<AccessibilityProps, 'accessibilityRole' | 'accessibilityLabel' | 'accessibilityHint'> {
  /** Of the text that the pill stands in. */
  fontSize: number;
  /** Draws the icon at the size given. */
  face: (size: number) => ReactNode;
  label: string;
  maxWidth?: number;
  onPress?: () => void;
  /** Opens a menu. */
  onLongPress?: () => void;
}

const PADDING = 2;

/** An icon and a name in a line of text, which keeps its height. */
export function InlinePill({ fontSize, face, label, maxWidth, onPress, onLongPress, ...accessibility }: Props) {
  const styles = useStyles();
  const { border } = useColors();
  const window = useWindowDimensions();
  const scale = useTextScale(DENSE_SCALE);
  const labelSize = Math.min(15, fontSize * 0.84);
  const lineHeight = Math.round(labelSize * 1.28);
  const margins = lineMargins(lineHeight * scale + 2 * PADDING, fontSize * scale);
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
    <AmongWords>
      {/* A browser would stand a button itself on the line without its margins. */}
      <View {...inlineMark} style={[inlineBox, margins]}>
        {onPress || onLongPress ? (
          <Pressable {...widest} onPress={onPress} {...(onLongPress && menuRequest(onLongPress))}>
            {pill}
          </Pressable>
        ) : (
          <View {...widest}>{pill}</View>
        )}
      </View>
    </AmongWords>
  );
}

const useStyles = createThemedStyles((colors) => ({
  pill: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 6, paddingVertical: PADDING },
  label: { flexShrink: 1, marginLeft: 4, fontWeight: '500', color: colors.foreground },
}));
