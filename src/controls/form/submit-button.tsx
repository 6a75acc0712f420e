import Animated from 'react-native-reanimated';

import { CapsuleButton } from './capsule-button';
import { REFLOW } from './message-motion';

interface SubmitButtonProps {
  label: string;
  onPress: () => void;
  loading?: boolean;
  disabled?: boolean;
}

/** A form's main button. */
export function SubmitButton(props: SubmitButtonProps) {
  return (
    <Animated.View layout={REFLOW}>
      <CapsuleButton {...props} />
    </Animated.View>
  );
}
