import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

import { flatten } from './children';
import { Dressed } from './dressed';
import { useEnv } from './environment';
import { FLEX, flexOf, frameAlignment, spanningFrame } from './flex';
import type { Modifiers } from './modifiers';
import { PlainContent, useAxis } from './place';
import { AsRow } from './row';
import { useParsed } from './use-parsed';

const STACK_SPACING = 8;

const ACROSS_ROW = {
  top: 'flex-start',
  center: 'center',
  bottom: 'flex-end',
  firstTextBaseline: 'baseline',
  lastTextBaseline: 'baseline',
} as const satisfies Record<string, ViewStyle['alignItems']>;

const ACROSS_COLUMN = {
  leading: 'flex-start',
  center: 'center',
  trailing: 'flex-end',
} as const satisfies Record<string, ViewStyle['alignItems']>;

interface StackProps {
  children?: ReactNode;
  /** Between neighbours, in points. */
  spacing?: number;
  modifiers?: Modifiers;
}

/** Lays its children out side by side. */
export const HStack = ({ alignment = 'center', ...stack }: StackProps & { alignment?: keyof typeof ACROSS_ROW }) => (
  <Stack {...stack} axis="horizontal" alignItems={ACROSS_ROW[alignment]} />
);

/** Lays its children out one above the other. */
export const VStack = ({ alignment = 'center', ...stack }: StackProps & { alignment?: keyof typeof ACROSS_COLUMN }) => (
  <Stack {...stack} axis="vertical" alignItems={ACROSS_COLUMN[alignment]} />
);

interface InnerStackProps extends StackProps {
  axis: 'horizontal' | 'vertical';
  alignItems: ViewStyle['alignItems'];
}

function Stack({ children, spacing = STACK_SPACING, modifiers, axis, alignItems }: InnerStackProps) {
  const parsed = useParsed(modifiers);
  const isRow = axis === 'horizontal';
  // Inside of what screens put together themselves, nothing tells whether it grows. Where the stack's frame spans its
  // parent and a wide stack looks like a narrow one, it is wide, so that they can.
  const spans = spanningFrame(parsed.layers);
  const grow = { ...flexOf(children, axis), ...(spans !== undefined && (isRow || spans === alignItems) && { width: true }) };
  const layout: ViewStyle = {
    flexDirection: isRow ? 'row' : 'column',
    alignItems,
    justifyContent: isRow ? spans : undefined,
    gap: spacing,
  };
  return (
    <AsRow parsed={parsed}>
      <Dressed parsed={parsed} grow={grow} shrinks>
        {(style) => (
          <View style={[layout, style]}>
            <PlainContent axis={axis}>{children}</PlainContent>
          </View>
        )}
      </Dressed>
    </AsRow>
  );
}

interface ZStackProps {
  children?: ReactNode;
  /** As that of a frame: "topTrailing" and so on. */
  alignment?: string;
  modifiers?: Modifiers;
}

/** Lays its children on top of one another. It is as large as the first. */
export function ZStack({ children, alignment = 'center', modifiers }: ZStackProps) {
  const parsed = useParsed(modifiers);
  const [base, ...overlays] = flatten(children);
  const placed = frameAlignment(alignment);
  return (
    <AsRow parsed={parsed}>
      <Dressed parsed={parsed} grow={flexOf(base, 'depth')} shrinks>
        {(style) => (
          <View style={[placed, style]}>
            <PlainContent axis="depth">
              {base}
              {overlays.map((overlay, index) => (
                <View key={index} style={[styles.overlay, placed]}>
                  {overlay}
                </View>
              ))}
            </PlainContent>
          </View>
        )}
      </Dressed>
    </AsRow>
  );
}

/** Takes the room that a stack has to spare. */
export function Spacer({ minLength = 0 }: { minLength?: number }) {
  const isAcross = useAxis() === 'horizontal';
  return <View style={isAcross ? [styles.spacerAcross, { minWidth: minLength }] : [styles.spacer, { minHeight: minLength }]} />;
}

/** A thin line across a stack. */
export function Divider({ modifiers }: { modifiers?: Modifiers }) {
  const parsed = useParsed(modifiers);
  const { ink } = useEnv();
  const { hairline } = useColors();
  const isUpright = useAxis() === 'horizontal';
  return (
    <Dressed parsed={parsed}>
      {(style) => (
        <View style={[isUpright ? styles.upright : styles.level, { backgroundColor: ink ?? hairline }, style]} />
      )}
    </Dressed>
  );
}

const styles = StyleSheet.create({
  overlay: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  spacerAcross: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  spacer: { flexGrow: 1, flexShrink: 1 },
  upright: { width: StyleSheet.hairlineWidth, alignSelf: 'stretch' },
  level: { height: StyleSheet.hairlineWidth, alignSelf: 'stretch' },
});

FLEX.spacer.add(Spacer);
FLEX.containers.set(HStack, 'horizontal').set(VStack, 'vertical').set(ZStack, 'depth');
