import type { ReactNode } from 'react';
import { Pressable, type StyleProp, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';

import { usePress } from '@/foundation/press';
import { choiceKeys } from '@/platform/choice-keys';

interface ChoiceSpotProps {
  label: string;
  selected: boolean;
  /** The scale while it is held. */
  scaleTo?: number;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** One of several things to choose from by their looks. It shrinks a little while it is held. */
export function ChoiceSpot({ label, selected, scaleTo, onPress, style, children }: ChoiceSpotProps) {
  const { handlers, scaleStyle, tapped } = usePress({ scaleTo });
  const choose = () => {
    tapped();
    onPress();
  };
  return (
    <Animated.View style={scaleStyle}>
      <Pressable
        {...handlers}
        {...choiceKeys(choose)}
        role="radio"
        aria-label={label}
        aria-checked={selected}
        onPress={choose}
        style={style}
      >
        {children}
      </Pressable>
    </Animated.View>
  );
}
