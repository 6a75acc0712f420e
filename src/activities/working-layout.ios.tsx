import { HStack, Image, Spacer, Text, VStack, ZStack } from '@expo/ui/swift-ui';
import {
  clipShape,
  contentTransition,
  font,
  foregroundStyle,
  frame,
  lineLimit,
  opacity,
  padding,
  resizable,
} from '@expo/ui/swift-ui/modifiers';
import type { LiveActivityLayout } from 'expo-widgets';

import type { workingLayout as others } from './working-layout';
import type { WorkingProps } from './working-state';

/**
 * What works on the person's computers, on the lock screen and in the island. The phone gets this function as text and
 * runs it in another process: it may use nothing from outside but the imported views and modifiers.
 */
export const workingLayout = function (props: WorkingProps, { isStale }: { isStale?: boolean }): LiveActivityLayout {
  'widget';
  const working = Number(props.working) || 0;
  const asking = Number(props.asking) || 0;
  const tiles = (Array.isArray(props.tiles) ? props.tiles : []) as { icon?: string }[];
  const keys = tiles.map((tile) => tile.icon).filter((key) => key);
  const shade = opacity(isStale ? 0.5 : 1);

  const sessions = (count: number) => (count === 1 ? '1 session' : `${count} sessions`);
  const title =
    asking > 0 ? `${sessions(asking)} ${asking === 1 ? 'needs' : 'need'} you` : `${sessions(working)} working`;
  const detail = asking > 0 && working > 0 ? `${working} more working` : 'Korvu Code';
  const symbol = asking > 0 ? 'questionmark.circle.fill' : 'chevron.left.forwardslash.chevron.right';

  // A project's picture covers the symbol once it is there.
  const tile = (size: number, key?: string) => (
    <ZStack modifiers={[frame({ width: size, height: size })]}>
      <Image systemName={symbol} modifiers={[font({ size: 0.5 * size, weight: 'semibold' })]} />
      {key && props.icons ? (
        <Image
          uiImage={`${props.icons}${key}.png`}
          modifiers={[resizable(), frame({ width: size, height: size }), clipShape('roundedRectangle', 0.28 * size)]}
        />
      ) : null}
    </ZStack>
  );

  const words = (
    <VStack alignment="leading" spacing={2}>
      <Text modifiers={[font({ size: 16, weight: 'semibold' }), lineLimit(1), contentTransition('numericText')]}>
        {title}
      </Text>
      <Text
        modifiers={[
          font({ size: 13, weight: 'medium' }),
          lineLimit(1),
          foregroundStyle({ type: 'hierarchical', style: 'secondary' }),
        ]}
      >
        {detail}
      </Text>
    </VStack>
  );

  const more = <HStack spacing={4}>{keys.slice(1, 4).map((key) => tile(24, key))}</HStack>;

  const count = (
    <Text modifiers={[font({ size: 14, weight: 'semibold' }), contentTransition('numericText'), shade]}>
      {String(asking || working)}
    </Text>
  );

  return {
    banner: (
      <HStack spacing={12} modifiers={[padding({ all: 16 }), shade]}>
        {tile(40, keys[0])}
        {words}
        <Spacer />
        {more}
      </HStack>
    ),
    compactLeading: tile(22, keys[0]),
    compactTrailing: count,
    minimal: tile(22, keys[0]),
    expandedLeading: tile(40, keys[0]),
    expandedCenter: words,
    expandedTrailing: more,
  };
} satisfies typeof others;
