/*
 * Draws a sideways scrolling row of capsule buttons, of which one is chosen. The row keeps no
 * choice itself: a press hands the chip's label to `onChoose`, and the choice comes back from the
 * caller as `chosen`, which sets the colours and the selected trait.
 */
import { memo } from 'react';

import { useColors } from '@/foundation/theme/theme';

import { Button } from '../button';
import {
  accessibilityAddTraits,
  background,
  buttonStyle,
  contentShape,
  font,
  foregroundStyle,
  frame,
  lineLimit,
  padding,
  shapes,
} from '../modifiers';
import { ScrollView } from '../scroll-view';
import { HStack } from '../stacks';
import { Text } from '../text';

/**
 * Goes first in the row and is label, key and value at once, so a press on it hands `'All'` to
 * `onChoose` as if it were a shelf.
 */
export const ALL_SHELVES = 'All';

const GUTTER = 20;
/**
 * Height asked for around a chip. The capsule is as tall as its text plus 7 above and below;
 * `contentShape` asks for the whole rectangle to take presses.
 */
const TAP_TARGET = 44;
const ROW = [padding({ horizontal: GUTTER })];

interface CategoryChipsProps {
  shelves: readonly string[];
  chosen: string;
  onChoose: (shelf: string) => void;
}

/** Chooses one shelf, or all of them. */
export const CategoryChips = memo(function CategoryChips({ shelves, chosen, onChoose }: CategoryChipsProps) {
  return (
    <ScrollView axes="horizontal" showsIndicators={false}>
      <HStack spacing={8} modifiers={ROW}>
        {[ALL_SHELVES, ...shelves].map((shelf) => (
          <Chip key={shelf} label={shelf} chosen={shelf === chosen} onChoose={onChoose} />
        ))}
      </HStack>
    </ScrollView>
  );
});

function Chip({ label, chosen, onChoose }: { label: string; chosen: boolean; onChoose: (shelf: string) => void }) {
  const colors = useColors();
  return (
    <Button
      onPress={() => onChoose(label)}
      modifiers={[buttonStyle('plain'), chosen && accessibilityAddTraits(['isSelected'])]}
    >
      <HStack modifiers={[frame({ height: TAP_TARGET }), contentShape(shapes.rectangle())]}>
        <Text
          modifiers={[
            font({ textStyle: 'subheadline', weight: 'medium' }),
            lineLimit(1),
            foregroundStyle(chosen ? colors.primaryForeground : colors.foreground),
            padding({ horizontal: 14, vertical: 7 }),
            background(chosen ? colors.primary : colors.sheetCard, shapes.capsule()),
          ]}
        >
          {label}
        </Text>
      </HStack>
    </Button>
  );
}
