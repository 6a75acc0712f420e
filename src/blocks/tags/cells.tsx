import { Fragment } from 'react';
import { StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';

import type { UiGroup } from '../frame/groups';
import { UiCellContext, type UiCell } from '../frame/runtime';
import { UiElementView } from '../frame/ui-children';
import { UiProse } from '../frame/ui-prose';

// Not 0: a line of such cells alone must leave no room for the break after it.
const SHARE: ViewStyle = { flexGrow: 1, flexShrink: 1, flexBasis: 1, minWidth: 0 };

/** A cell that shares its line with the others, as tall as they are or not. */
export const EVEN: UiCell = { place: SHARE, stretched: true };
export const LOOSE: UiCell = { place: SHARE, stretched: false };
/** A cell of its natural size. */
export const NATURAL: UiCell = { place: { flexShrink: 1 }, stretched: false };

interface Props extends Pick<ViewProps, 'onLayout'> {
  groups: readonly UiGroup[];
  cell: UiCell;
  gap: number;
  align: ViewStyle['alignItems'];
  justify?: ViewStyle['justifyContent'];
  /** So many stand in a line. Without it a line breaks where it is full, or never. */
  perLine?: number;
  wraps?: boolean;
  style?: ViewProps['style'];
}

/**
 * Parts side by side. All lines are in one view: what moves to another line stays the same, and so does not fade in
 * again or lose what it holds.
 */
export function Cells({ groups, cell, gap, align, justify, perLine, wraps = true, style, onLayout }: Props) {
  return (
    <View onLayout={onLayout} style={[{ minWidth: 0 }, style]}>
      <View
        style={[
          styles.line,
          { columnGap: gap, rowGap: perLine ? 0 : gap, alignItems: align, justifyContent: justify },
          wraps && styles.wraps,
        ]}
      >
        {groups.map((group, index) => (
          <Fragment key={group.kind === 'prose' ? group.key : group.node.id}>
            {perLine && index > 0 && index % perLine === 0 ? <View style={{ width: '100%', height: gap }} /> : null}
            <UiCellContext value={cell}>
              {group.kind === 'prose' ? <UiProse nodes={group.nodes} /> : <UiElementView node={group.node} />}
            </UiCellContext>
          </Fragment>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row' },
  // Phones stretch the cells of a line only if the lines themselves may be stretched.
  wraps: { flexWrap: 'wrap', alignContent: 'stretch' },
});
