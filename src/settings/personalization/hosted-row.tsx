import { useState, type ReactNode } from 'react';
import { useWindowDimensions, View } from 'react-native';

import { RNHostView } from '@/kit/host';
import { frame } from '@/kit/modifiers';
import { HStack } from '@/kit/stacks';

/** What stands beside a row's content until it is measured: the page's edges and the card's. */
const AROUND = 72;

interface HostedRowProps {
  heightFor: (width: number) => number;
  children: (width: number) => ReactNode;
}

/** A row of a form that holds ordinary views, laid out for its width. */
export function HostedRow({ heightFor, children }: HostedRowProps) {
  const window = useWindowDimensions();
  const [measured, setMeasured] = useState(0);
  const width = measured || window.width - AROUND;
  return (
    <HStack modifiers={[frame({ maxWidth: Infinity, height: heightFor(width) })]}>
      <RNHostView>
        <View
          onLayout={({ nativeEvent }) => {
            const next = Math.round(nativeEvent.layout.width);
            if (next > 0) setMeasured(next);
          }}
        >
          {children(width)}
        </View>
      </RNHostView>
    </HStack>
  );
}
