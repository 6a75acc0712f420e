/*
 * Lays out the children as a horizontal strip of equally wide items that snaps from one to the
 * next. The measured width of the block and the written item width give one item size, which
 * reaches the items through UiCellContext and also sets the snapping step. Runs of prose and
 * single elements each become one item.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';

import { Strip } from '@/controls/strip';
import { usePagerGesture } from '@/foundation/visibility';
import { snapping } from '@/platform/snapping';

import { attr, pointsOf, widthOf } from '../attributes';
import { groupNodes } from '../frame/groups';
import { UiCellContext, type UiCell, type UiPartProps } from '../frame/runtime';
import { UiElementView } from '../frame/ui-children';
import { UiProse } from '../frame/ui-prose';
import { useBlockWidth } from '../frame/use-block-width';
import { GAPS } from '../measures';

const ITEM_WIDTH = 240;
/** The widest item as a share of the carousel: the next one shows that there is more. */
const WIDEST = 0.82;

/**
 * Takes points as they are and reads any other written width as a percentage. In a width of 400,
 * 50% gives 200, and 90% gives 360, cut to 0.82 * 400 = 328. While the width is 0 there is no
 * upper limit: the default stays 240, and a percentage comes to 0.
 */
export function itemWidth(written: string | undefined, width: number): number {
  const wanted = widthOf(written);
  const points = pointsOf(wanted) ?? (wanted ? (Number.parseFloat(wanted) / 100) * width : ITEM_WIDTH);
  return Math.round(width > 0 ? Math.min(points, WIDEST * width) : points);
}

export function UiCarousel({ node: { attrs, children }, style }: UiPartProps) {
  const pager = usePagerGesture();
  const { width, onLayout } = useBlockWidth();
  const gap = GAPS.get(attrs.get('gap') ?? '') ?? 8;
  const item = itemWidth(attr(attrs, 'item-width', 'size'), width);
  // Kept as the same object while the item width is unchanged, so that a render of the carousel
  // alone does not update every reader of the context.
  const cell = useMemo<UiCell>(
    () => ({ place: { ...snapping.item, width: item, flexShrink: 0 }, stretched: true }),
    [item],
  );
  // One step is an item plus the gap behind it, such as 240 + 8 = 248; leaving out the gap would
  // shift the resting place further with each item.
  const list = (
    <Strip
      contentContainerStyle={[styles.items, { gap }]}
      {...snapping.scroller(item + gap)}
    >
      {groupNodes(children).map((group) => (
        <UiCellContext key={group.kind === 'prose' ? group.key : group.node.id} value={cell}>
          {group.kind === 'prose' ? <UiProse nodes={group.nodes} /> : <UiElementView node={group.node} />}
        </UiCellContext>
      ))}
    </Strip>
  );
  // Inside a pager, the strip's native scrolling makes the pager's gesture wait, so a sideways
  // drag moves the items and not the page.
  return (
    <View onLayout={onLayout} style={[{ minWidth: 0 }, style]}>
      {pager ? (
        <GestureDetector gesture={Gesture.Native().blocksExternalGesture(pager)} userSelect="text" touchAction="auto">
          {list}
        </GestureDetector>
      ) : (
        list
      )}
    </View>
  );
}

const styles = StyleSheet.create({ items: { alignItems: 'stretch' } });
