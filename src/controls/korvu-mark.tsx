import { View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import { PETALS, VIEW_BOX_HEIGHT, VIEW_BOX_WIDTH } from './petals';

/** Height over width. */
export const MARK_RATIO = VIEW_BOX_HEIGHT / VIEW_BOX_WIDTH;

/** The mark, or some of its petals, stretched to the box around it. */
export function Petals({ color, petals = PETALS }: { color: string; petals?: readonly string[] }) {
  return (
    <Svg width="100%" height="100%" viewBox={`0 0 ${VIEW_BOX_WIDTH} ${VIEW_BOX_HEIGHT}`} preserveAspectRatio="none">
      {petals.map((petal) => (
        <Path key={petal} d={petal} fill={color} />
      ))}
    </Svg>
  );
}

export function KorvuMark({ size = 96, color }: { size?: number; color: string }) {
  return (
    <View style={{ width: size, height: size * MARK_RATIO }}>
      <Petals color={color} />
    </View>
  );
}
