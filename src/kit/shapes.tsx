import { View, type StyleProp, type ViewStyle } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

import { Dressed } from './dressed';
import { useEnv } from './environment';
import { FLEX, GROW_BOTH } from './flex';
import type { Modifiers } from './modifiers';
import { useParsed } from './use-parsed';

interface ShapeProps {
  cornerRadius?: number;
  modifiers?: Modifiers;
}

/** Fills all the room that its frame gives it. */
export function RoundedRectangle({ cornerRadius = 0, modifiers }: ShapeProps) {
  const parsed = useParsed(modifiers);
  return (
    <Dressed parsed={parsed} grow={GROW_BOTH}>
      {(style) => <Filling cornerRadius={cornerRadius} style={style} />}
    </Dressed>
  );
}

export const Rectangle = ({ modifiers }: Pick<ShapeProps, 'modifiers'>) => <RoundedRectangle modifiers={modifiers} />;

function Filling({ cornerRadius, style }: { cornerRadius: number; style: StyleProp<ViewStyle> }) {
  const { ink } = useEnv();
  const { foreground } = useColors();
  return (
    <View
      style={[
        { flexGrow: 1, alignSelf: 'stretch', borderRadius: cornerRadius, borderCurve: 'continuous', backgroundColor: ink ?? foreground },
        style,
      ]}
    />
  );
}

FLEX.fills.set(Rectangle, () => true).set(RoundedRectangle, () => true);
