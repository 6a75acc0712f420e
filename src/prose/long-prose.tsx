import { memo, useMemo, type ReactElement } from 'react';
import { FlatList, type StyleProp, type ViewStyle } from 'react-native';

import { drawsNothing } from './prose-blocks';
import { gapBetween, SpacedBlock } from './reply-prose';
import { RowsInStepsContext } from './rows-in-steps';
import { useBlocksInSteps } from './use-blocks-in-steps';

interface Props {
  /** Markdown. */
  text: string;
  /** Of what scrolls. */
  contentStyle?: StyleProp<ViewStyle>;
  /** What lies over the lower edge. */
  bottom?: number;
  /** Comes before the text. */
  header?: ReactElement | null;
  /** Comes after the text. */
  footer?: ReactElement | null;
}

/** A finished text on a page of its own. However long it is, only the blocks near what is seen are there. */
export const LongProse = memo(function LongProse({ text, contentStyle, bottom = 0, header, footer }: Props) {
  const { blocks, definitions } = useBlocksInSteps(text);
  const rows = useMemo(() => {
    const drawn = blocks.map((block, index) => ({ block, index })).filter(({ block }) => !drawsNothing(block));
    return drawn.map(({ block, index }, place) => ({ block, index, gap: gapBetween(drawn[place - 1]?.block, block) }));
  }, [blocks]);

  return (
    <RowsInStepsContext value>
      <FlatList
        data={rows}
        keyExtractor={({ index }) => String(index)}
        renderItem={({ item: { block, index, gap } }) => (
          <SpacedBlock gap={gap} block={block} settled path={String(index)} definitions={definitions} />
        )}
        initialNumToRender={12}
        maxToRenderPerBatch={12}
        windowSize={7}
        ListHeaderComponent={header}
        ListFooterComponent={footer}
        contentContainerStyle={contentStyle}
        scrollIndicatorInsets={{ bottom }}
        scrollsChildToFocus={false}
        style={fill}
      />
    </RowsInStepsContext>
  );
});

const fill: ViewStyle = { flex: 1 };
