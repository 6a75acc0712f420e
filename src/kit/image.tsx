/*
 * Draws either a photo or a symbol inside the same two wrappers, AsRow and Dressed, both given one
 * parsed set of modifiers. Whether uiImage is defined decides between the two. The symbol's own
 * props go on to SymbolImage, which fills in a missing size or colour from the environment and the
 * theme. Dressed hands down a style that both branches lay last over their own size, so it wins
 * where they differ.
 */
import { Image as Photo, type ImageStyle } from 'expo-image';
import { Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

import { Dressed } from './dressed';
import { useEnv } from './environment';
import { GROW_BOTH, NO_GROW } from './flex';
import { BODY_FONT } from './fonts';
import { Glyph } from './glyph';
import { colorOf } from './inks';
import type { Modifiers } from './modifiers';
import { AsRow } from './row';
import { useParsed } from './use-parsed';

const PHOTO_SIDE = 24;
/**
 * Widens the touch area on each side without moving the layout: a symbol of 20 points answers
 * touches over 36.
 */
const REACH = 8;

interface ImageProps {
  /** The name of a symbol. */
  systemName?: string;
  /** The address of a photo, drawn in place of the symbol. */
  uiImage?: string;
  /** The photo can't be drawn. */
  onError?: () => void;
  /** Of the symbol, in points; otherwise it is as large as the text around it. */
  size?: number;
  color?: string;
  onPress?: () => void;
  modifiers?: Modifiers;
}

export function Image({ uiImage, onError, modifiers, ...symbol }: ImageProps) {
  const parsed = useParsed(modifiers);
  // Resizable alone isn't enough: without a layer in the modifiers a photo keeps its fixed square.
  const fills = parsed.resizable && parsed.layers.length > 0;
  return (
    <AsRow parsed={parsed}>
      <Dressed parsed={parsed} grow={fills ? GROW_BOTH : NO_GROW} named={symbol.onPress !== undefined}>
        {(style) =>
          uiImage === undefined ? (
            <SymbolImage {...symbol} label={parsed.a11y.label} style={style} />
          ) : (
            <Photo
              source={uiImage}
              contentFit="cover"
              accessibilityLabel={parsed.a11y.label ?? ''}
              onError={onError}
              style={[fills ? styles.filling : styles.photo, style as StyleProp<ImageStyle>]}
            />
          )
        }
      </Dressed>
    </AsRow>
  );
}

interface SymbolImageProps extends Pick<ImageProps, 'systemName' | 'size' | 'color' | 'onPress'> {
  label?: string;
  style: StyleProp<ViewStyle>;
}

function SymbolImage({ systemName, size, color, onPress, label, style }: SymbolImageProps) {
  const { font = BODY_FONT, ink } = useEnv();
  const { foreground } = useColors();
  const side = size ?? font.size;
  // The caller's colour comes first, then the ink around, then the theme. An undefined colour
  // passes through colorOf, which lets the next one step in.
  const glyph = <Glyph name={systemName} size={side} color={colorOf(color) ?? ink ?? foreground} />;
  const box = [{ width: side, height: side }, style];
  if (!onPress) return <View style={box}>{glyph}</View>;
  return (
    <Pressable role="button" aria-label={label ?? systemName} hitSlop={REACH} onPress={onPress} style={box}>
      {glyph}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  filling: { flexGrow: 1, alignSelf: 'stretch' },
  photo: { width: PHOTO_SIDE, height: PHOTO_SIDE },
});
