import { useContext, type ContextType, type ReactNode } from 'react';
import type { HostInstance } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { flightAcross } from '@/flights/flight-curves';
import { FlightPartsContext } from '@/flights/flight-parts';

interface FlightTileProps {
  /** The tile's place among the message's attachments. */
  index: number;
  children: ReactNode;
}

/** An attachment of a message, which leaves the composer from where its tile stood. */
export function FlightTile({ index, children }: FlightTileProps) {
  const flying = useContext(FlightPartsContext);
  return flying ? (
    <FlyingTile index={index} flying={flying}>
      {children}
    </FlyingTile>
  ) : (
    children
  );
}

interface FlyingTileProps extends FlightTileProps {
  flying: NonNullable<ContextType<typeof FlightPartsContext>>;
}

function FlyingTile({ index, flying, children }: FlyingTileProps) {
  const { progress, shift, plan, registerTile } = flying;

  const flight = useAnimatedStyle(() => {
    const start = shift.get()?.tiles[index];
    const done = progress.get();
    return {
      transform: [
        { translateX: start ? (1 - flightAcross(done)) * start.x : 0 },
        { translateY: start ? (1 - done) * start.y : 0 },
        { scale: start ? start.scale + (1 - start.scale) * done : 1 },
      ],
    };
  });
  /** Holds the tile at its start until the animated style has reached the screen. */
  const start = plan?.tiles[index];
  const held = start && { transform: [{ translateX: start.x }, { translateY: start.y }, { scale: start.scale }] };

  return (
    <Animated.View ref={(view: HostInstance | null) => registerTile(index, view)} collapsable={false} style={[flight, held]}>
      {children}
    </Animated.View>
  );
}
