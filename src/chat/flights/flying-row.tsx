import { useEffect, useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { Platform, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, type SharedValue } from 'react-native-reanimated';

import { flightAcross } from '@/flights/flight-curves';
import { createFlightParts, FlightPartsContext } from '@/flights/flight-parts';
import { flightFate, ridesFlight, type FlightPlan } from '@/flights/flight-plan';
import { FLIGHT_MS, type Flight } from '@/flights/flights';
import { ChatScrollRow, type RowLayout } from '@/platform/chat-scroll-view';
import { useSteadyCallback } from '@/platform/steady-callback';
import { useTranscriptHost } from '@/reply/transcript-host';

const LANDING_MS = FLIGHT_MS + 100;

/** Browsers would let people scroll to where a row has flown from. */
const ownRoom = Platform.OS === 'web' ? ({ contain: 'layout' } as ViewStyle) : undefined;

interface FlyingRowProps {
  flight: Flight;
  onLayout: (layout: RowLayout) => void;
  /** Draws the message, with the flight's progress as long as it flies. */
  draw: (progress: SharedValue<number> | null) => ReactNode;
}

/** The row of a message that flies in from the composer, where it stands from its first frame on. */
export function FlyingRow({ flight, onLayout, draw }: FlyingRowProps) {
  const { requestFlight } = useTranscriptHost();
  const row = useRef<View>(null);
  const progress = useSharedValue(0);
  const shift = useSharedValue<FlightPlan | null>(null);
  const [plan, setPlan] = useState<FlightPlan | null>(null);
  const [answered, setAnswered] = useState(false);
  const [landed, setLanded] = useState(false);
  const [{ parts, registerWords, registerTile }] = useState(createFlightParts);

  const request = useSteadyCallback(() =>
    requestFlight({
      key: flight.localId,
      origin: flight.origin,
      row: row.current,
      parts,
      progress,
      land(next) {
        shift.set(next);
        setPlan(next);
        setAnswered(true);
      },
    }),
  );
  useLayoutEffect(() => request(), [request]);

  useEffect(() => {
    if (!plan) return;
    const timer = setTimeout(() => setLanded(true), LANDING_MS);
    return () => clearTimeout(timer);
  }, [plan]);

  const offset = useAnimatedStyle(() => {
    const way = shift.get();
    const done = progress.get();
    return {
      transform: [
        { translateX: way ? (1 - flightAcross(done)) * way.x - way.heldX : 0 },
        { translateY: way ? (1 - done) * way.y - way.heldY : 0 },
      ],
    };
  });
  // The animated offset reaches the screen a frame late, and begins at nothing thanks to this one.
  const held = plan && { transform: [{ translateX: plan.heldX }, { translateY: plan.heldY }] };
  const rides = ridesFlight(flightFate({ answered, planned: plan !== null, landed }));

  return (
    <ChatScrollRow ref={row} onLayout={onLayout} style={ownRoom}>
      <View collapsable={false} style={held}>
        <Animated.View style={offset}>
          <FlightPartsContext value={{ progress, shift, plan: landed ? null : plan, registerWords, registerTile }}>
            {draw(rides ? progress : null)}
          </FlightPartsContext>
        </Animated.View>
      </View>
    </ChatScrollRow>
  );
}
