import { useSecondTap } from '@/foundation/second-tap';
import { useColors } from '@/foundation/theme/theme';

import { Button } from '../button';
import {
  accessibilityLabel,
  buttonBorderShape,
  buttonStyle,
  controlSize,
  disabled,
  font,
  foregroundStyle,
  frame,
  lineLimit,
  opacity,
  tint,
  type Modifiers,
} from '../modifiers';
import { ProgressView } from '../progress-view';
import { ZStack } from '../stacks';
import { Text } from '../text';

interface FaceProps {
  label: string;
  busy: boolean;
  ink: string;
  type: ReturnType<typeof font>;
  box: ReturnType<typeof frame>;
}

/**
 * A spinner takes the label's place, and the button keeps its size. No component: the button has to see the box in order
 * to grow with it.
 */
const faceOf = ({ label, busy, ink, type, box }: FaceProps) => (
  <ZStack modifiers={[box]}>
    <Text modifiers={[type, foregroundStyle(ink), lineLimit(1), busy && opacity(0)]}>{label}</Text>
    {busy && <ProgressView modifiers={[tint(ink)]} />}
  </ZStack>
);

interface PrimaryButtonProps {
  label: string;
  /** Is called while busy too. */
  onPress: () => void;
  busy?: boolean;
  fill?: string;
  ink?: string;
  size?: Parameters<typeof controlSize>[0];
  modifiers?: Modifiers;
}

const BODY = font({ textStyle: 'body', weight: 'semibold' });
const WIDE = frame({ minHeight: 22, maxWidth: Infinity });

export function PrimaryButton({ label, onPress, busy = false, fill, ink, size = 'large', modifiers = [] }: PrimaryButtonProps) {
  const { primary, primaryForeground } = useColors();
  return (
    <Button
      onPress={onPress}
      modifiers={[
        buttonStyle('borderedProminent'),
        buttonBorderShape('capsule'),
        controlSize(size),
        tint(fill ?? primary),
        accessibilityLabel(label),
        ...modifiers,
      ]}
    >
      {faceOf({ label, busy, ink: ink ?? primaryForeground, type: BODY, box: WIDE })}
    </Button>
  );
}

interface RowButtonProps {
  label: string;
  onPress: () => void;
  busy?: boolean;
  /** The least one, in points. */
  width?: number;
  destructive?: boolean;
}

const SUBHEADLINE = font({ textStyle: 'subheadline', weight: 'semibold' });

/** A small button at the end of a row. */
export function RowButton({ label, onPress, busy = false, width, destructive = false }: RowButtonProps) {
  const { danger, foreground } = useColors();
  const ink = destructive ? danger : foreground;
  // The second tap of two would take back what the first has done.
  const act = useSecondTap(label);
  return (
    <Button
      onPress={() => act(onPress)}
      modifiers={[
        buttonStyle('bordered'),
        buttonBorderShape('capsule'),
        controlSize('small'),
        tint(ink),
        accessibilityLabel(label),
        disabled(busy),
      ]}
    >
      {faceOf({ label, busy, ink, type: SUBHEADLINE, box: frame({ minWidth: width, minHeight: 18 }) })}
    </Button>
  );
}
