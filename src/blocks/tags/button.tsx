/*
 * Draws a button element whose variant settles its frame, fill and ink. What a press does comes
 * from useUiAction; with no action, or a disabled one, the button is drawn and announced as
 * disabled. Framed variants put their content inside a GlassControl, while ghost puts the same
 * content straight into the Pressable. Where glass is available, a disabled framed button shows
 * its state through ink and lighting instead of opacity, and the scaling on press is left out.
 */
import IconArrowUpRight from '@tabler/icons-react-native/IconArrowUpRight';
import { Pressable, StyleSheet, Text } from 'react-native';
import Animated from 'react-native-reanimated';

import { GlassControl } from '@/controls/glass-control';
import { byWord } from '@/foundation/by-word';
import { glyphFor } from '@/foundation/glyphs/glyph-for';
import { tap } from '@/foundation/haptics';
import { usePress } from '@/foundation/press';
import { useColors } from '@/foundation/theme/theme';
import { HAS_GLASS } from '@/platform/glass';

import { attr } from '../attributes';
import { UiInline } from '../frame/inline';
import type { UiPartProps } from '../frame/runtime';
import { useUiAction } from '../frame/ui-action';
import { CONTROL_TEXT_SCALE, TAP, type } from '../measures';
import { ToneGlyph } from '../pieces/glyph';

const VARIANTS = byWord<'primary' | 'secondary' | 'ghost'>([
  ['primary solid filled', 'primary'],
  ['secondary default outline', 'secondary'],
  ['ghost text link', 'ghost'],
]);

/**
 * Also sets the touch area, which hitSlop extends by half of what is missing up to TAP above and
 * below, and the corner radius, where half the height gives fully round ends.
 */
const HEIGHT = 40;
const LINK = { sf: 'arrow.up.right', fallback: IconArrowUpRight } as const;

export function UiButton({ node, style }: UiPartProps) {
  const { attrs, children } = node;
  const colors = useColors();
  const action = useUiAction(node, { sendsItsWords: true });
  const { handlers, scaleStyle, washStyle } = usePress({ haptic: false });

  // A missing or unlisted word ends up as secondary, so a plain button is framed but not filled
  // with the primary colour.
  const variant = VARIANTS.get(attr(attrs, 'variant', 'kind', 'style') ?? '') ?? 'secondary';
  const disabled = !action || action.disabled;
  const isFramed = variant !== 'ghost';
  const isGlass = isFramed && HAS_GLASS;
  // A disabled primary button on glass loses its light and takes the muted ink below. Without
  // glass it stays lit and the whole button fades to 0.45 instead, so the two ways of dimming
  // never add up.
  const isLit = variant === 'primary' && !(isGlass && disabled);
  const usual = isLit ? 'primaryForeground' : isFramed ? 'foreground' : 'foregroundSoft';
  const ink = isGlass && disabled ? 'foregroundMuted' : usual;
  const glyph = glyphFor(attrs.get('icon'));

  const content = (
    <>
      {glyph && <ToneGlyph glyph={glyph} size={16} ink={ink} />}
      <Text
        numberOfLines={1}
        maxFontSizeMultiplier={CONTROL_TEXT_SCALE}
        style={[type.control, { flexShrink: 1, color: colors[ink] }]}
      >
        <UiInline nodes={children} size={type.control.fontSize} />
      </Text>
      {action?.leads === 'link' && <ToneGlyph glyph={LINK} size={13} ink={ink} style={styles.faint} />}
    </>
  );
  // The outer view takes the caller's placement and the fading, the inner one the scaling, so the
  // press animation does not touch the style that places the button.
  return (
    <Animated.View style={[styles.place, style, disabled && !isGlass && styles.disabled]}>
      <Animated.View style={[styles.shrinks, !isGlass && scaleStyle]}>
        <Pressable
          {...handlers}
          accessibilityRole={action?.leads === 'link' ? 'link' : 'button'}
          aria-disabled={disabled}
          disabled={disabled}
          hitSlop={{ top: (TAP - HEIGHT) / 2, bottom: (TAP - HEIGHT) / 2 }}
          onPress={() => {
            // usePress was told to give no haptic, so the feedback is given here, when the press
            // goes through and not when the finger lands.
            tap();
            action?.press();
          }}
          style={!isFramed && styles.box}
        >
          {isFramed ? (
            <GlassControl
              height={HEIGHT}
              lit={isLit}
              fill={variant === 'primary' ? colors.primary : colors.hover}
              wash={washStyle}
              style={styles.box}
            >
              {content}
            </GlassControl>
          ) : (
            content
          )}
        </Pressable>
      </Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  place: { flexDirection: 'row', maxWidth: '100%' },
  shrinks: { flexShrink: 1 },
  disabled: { opacity: 0.45 },
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 7,
    height: HEIGHT,
    paddingHorizontal: 16,
    borderRadius: HEIGHT / 2,
  },
  faint: { opacity: 0.7 },
});
