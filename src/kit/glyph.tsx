import { View } from 'react-native';

import { Icon } from '@/foundation/icon';

import { glyphOf } from './glyphs';

interface GlyphProps {
  /** The name of a symbol. One that is unknown leaves its place empty. */
  name: string | undefined;
  size: number;
  color: string;
  weight?: 'light' | 'regular';
}

export function Glyph({ name, size, color, weight = 'regular' }: GlyphProps) {
  const glyph = glyphOf(name);
  return (
    <View style={{ width: size, height: size, flexShrink: 0 }}>
      {glyph && <Icon {...glyph} size={size} color={color} weight={weight} />}
    </View>
  );
}
