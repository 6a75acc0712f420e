import type { ReactNode } from 'react';

import { useColors } from '@/foundation/theme/theme';

import { LazyVStack } from '../lazy-stack';
import {
  background,
  foregroundStyle,
  frame,
  navigationBarTitleDisplayMode,
  navigationTitle,
  padding,
  scrollDismissesKeyboard,
  type Modifiers,
} from '../modifiers';
import { ScrollView } from '../scroll-view';
import { Rectangle } from '../shapes';
import { SOFT_SCROLL_EDGE } from './soft-edge';

interface StoreCanvasProps {
  title: string;
  large?: boolean;
  modifiers?: Modifiers;
  children?: ReactNode;
}

const CLEAR = foregroundStyle('clear');
const FILLING = [CLEAR, frame({ maxWidth: Infinity }), frame({ height: 0 })];
const CONTENT = [padding({ top: 4, bottom: 24 })];

/** A scrolling page of a sheet, laid out freely. */
export function StoreCanvas({ title, large = false, modifiers = [], children }: StoreCanvasProps) {
  const { sheet } = useColors();
  return (
    <ScrollView
      modifiers={[
        navigationTitle(title),
        navigationBarTitleDisplayMode(large ? 'large' : 'inline'),
        background(sheet),
        scrollDismissesKeyboard('interactively'),
        SOFT_SCROLL_EDGE,
        ...modifiers,
      ]}
    >
      <LazyVStack alignment="leading" spacing={0} modifiers={CONTENT}>
        {/* Has the column take the page's whole width, whatever stands in it. */}
        <Rectangle modifiers={FILLING} />
        {children}
      </LazyVStack>
    </ScrollView>
  );
}

/** Room between two things, one above the other. */
export const Gap = ({ height }: { height: number }) => <Rectangle modifiers={[CLEAR, frame({ height })]} />;

/** Takes the place of what is missing in the last row of a grid. */
export const Filler = () => <Rectangle modifiers={FILLING} />;
