import { BlurView } from 'expo-blur';
import { View } from 'react-native';

interface EdgeBlurProps {
  /** Where it is strongest. */
  side: 'top' | 'bottom';
  height: number;
  tint: 'light' | 'dark';
}

const LAYERS = [5, 4, 3, 2, 1];
const INTENSITY = 2;

/** Blurs what lies below it, more and more towards one side. */
export const EdgeBlur = ({ side, height, tint }: EdgeBlurProps) => (
  <View>
    {LAYERS.map((share) => (
      <BlurView
        key={share}
        intensity={INTENSITY}
        tint={tint}
        style={{ position: 'absolute', left: 0, right: 0, [side]: 0, height: (height * share) / LAYERS.length }}
      />
    ))}
  </View>
);
