import { BlurView } from 'expo-blur';
import { StyleSheet, View, type ViewStyle } from 'react-native';

export interface EdgeBlurProps {
  /** Where it is strongest. */
  side: 'top' | 'bottom';
  height: number;
  tint: 'light' | 'dark';
  /** One for each layer, from 0 to 100. All layers lie on the strong side, where they add up. */
  intensities?: readonly number[];
  /** The layers get lower in even steps. One more layer after the last would be this much lower than the first. */
  ramp?: number;
  /** Of the corners on the strong side. */
  radius?: number;
}

const FAINT = [2, 2, 2, 2, 2];

/** Fills its parent, and blurs what lies below it more and more towards one side. */
export const BlurLayers = ({ side, height, tint, intensities = FAINT, ramp = height, radius = 0 }: EdgeBlurProps) => (
  <View style={StyleSheet.absoluteFill}>
    {intensities.map((intensity, index) => (
      <BlurView
        key={index}
        intensity={intensity}
        tint={tint}
        style={[
          { position: 'absolute', left: 0, right: 0, [side]: 0, height: height - (ramp * index) / intensities.length },
          radius > 0 && rounded(side, radius),
        ]}
      />
    ))}
  </View>
);

const rounded = (side: 'top' | 'bottom', radius: number): ViewStyle => ({
  overflow: 'hidden',
  borderCurve: 'continuous',
  ...(side === 'top'
    ? { borderTopLeftRadius: radius, borderTopRightRadius: radius }
    : { borderBottomLeftRadius: radius, borderBottomRightRadius: radius }),
});
