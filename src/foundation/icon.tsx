import type { ComponentType } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

import { hasSymbol, type SymbolName } from '@/platform/late-symbols';
import { SystemSymbol, type SymbolWeight } from '@/platform/symbol';

import type { Palette } from './theme/palettes';
import { useColors } from './theme/theme';

/**
 * One glyph in two drawings: the system's symbol for iPhones, and a stroke-drawn one for Android and browsers. Import
 * the latter one by one, as in `import IconCheck from '@tabler/icons-react-native/IconCheck'`: the package's root
 * would bring all its thousands into the bundle.
 */
export interface IconPair {
  sf: SymbolName;
  fallback: ComponentType<{ size?: number; color?: string; strokeWidth?: number }>;
}

interface GlyphProps extends IconPair {
  size?: number;
  weight?: SymbolWeight;
  color?: string;
  /** Applies to system symbols only. */
  style?: StyleProp<ViewStyle>;
}

interface IconProps extends GlyphProps {
  /** A colour of the palette, which the glyph follows. It wins over `color`. */
  ink?: keyof Palette;
}

const STROKE_WIDTHS: Partial<Record<SymbolWeight, number>> = {
  ultraLight: 1.25,
  thin: 1.5,
  light: 1.75,
  regular: 2,
  medium: 2.25,
  semibold: 2.5,
  bold: 2.75,
};

export function Icon({ ink, ...glyph }: IconProps) {
  return ink ? <InkGlyph {...glyph} ink={ink} /> : <Glyph {...glyph} />;
}

function InkGlyph({ ink, ...glyph }: GlyphProps & { ink: keyof Palette }) {
  return <Glyph {...glyph} color={useColors()[ink]} />;
}

function Glyph({ sf, fallback: Fallback, size = 22, weight = 'regular', color, style }: GlyphProps) {
  if (SystemSymbol && hasSymbol(sf)) return <SystemSymbol name={sf} size={size} weight={weight} color={color} style={style} />;
  return <Fallback size={size} color={color} strokeWidth={STROKE_WIDTHS[weight] ?? 2} />;
}
