import { useColors } from '@/foundation/theme/theme';

import { font, foregroundStyle, lineLimit } from '../modifiers';
import { VStack } from '../stacks';
import { Text } from '../text';
import { QUIET } from './bare-row';

interface RowLabelProps {
  title: string;
  subtitle?: string;
  destructive?: boolean;
  /** The subtitle tells what went wrong. */
  failed?: boolean;
  /** For words that must not be cut, as a warning's. */
  whole?: boolean;
}

const SUBTITLE = font({ textStyle: 'subheadline' });

export function RowLabel({ title, subtitle, destructive = false, failed = false, whole = false }: RowLabelProps) {
  const { danger, foreground } = useColors();
  const line = <Text modifiers={[foregroundStyle(destructive ? danger : foreground), !whole && lineLimit(1)]}>{title}</Text>;
  if (!subtitle) return line;
  return (
    <VStack alignment="leading" spacing={2}>
      {line}
      <Text modifiers={[SUBTITLE, failed ? foregroundStyle(danger) : QUIET, !whole && lineLimit(failed ? 4 : 2)]}>{subtitle}</Text>
    </VStack>
  );
}
