/*
 * Shows a diagram within its card, as a live page or as a poster until the page has shown the
 * drawing. Fingers on the page go to the gesture from useDiagramHands, and keys become page
 * commands. A pinch on the poster asks the card to zoom in. The state lives in the card object, to
 * which the page's reports go back.
 */
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';

import { usePinchWheel } from '@/platform/pinch-wheel';
import { useSteadyCallback } from '@/platform/steady-callback';

import { DiagramFrame } from './diagram-frame';
import { diagramKeys, RINGED, UNDER_RING } from './diagram-keys';
import { DiagramPoster } from './diagram-poster';
import { diagramWords } from './diagram-words';
import type { DiagramCardState } from './use-diagram-card';
import { useDiagramHands } from './use-diagram-hands';

/** The drawing in its page, or its poster while no page has shown it. */
export function DiagramStage({ source, card }: { source: string; card: DiagramCardState }) {
  const { diagram, poster, width, height, alive, shown } = card;
  const hands = useDiagramHands(card.zoomed, alive && shown);
  // Refers to the outer view, so that the pinch wheel covers the poster as well as the page.
  const stage = useRef<View>(null);
  /** Only a page can be pinched. A picture of one sends for it, and zooms in when it has come. */
  const zoomPoster = () => {
    // Once the page is shown, the gesture handles pinches, and a command from here would zoom a
    // second time.
    if (poster && !shown) card.command('zoomIn');
  };
  // A scale above 1 means spreading: 1.2 sends for the page, while 0.8 does nothing, as a poster
  // is already at rest.
  const move = useSteadyCallback((scale: number) => {
    if (scale > 1) zoomPoster();
  });
  usePinchWheel(stage, { begin: nothing, move, end: nothing });
  // Keys are attached only while the page is shown, and the arrows ask whether it is zoomed at the
  // moment of the press. The poster waits for a measured width, since its place is worked out from
  // the box.
  return (
    <View
      ref={stage}
      accessible
      role="img"
      aria-label={diagramWords(source, diagram.drawing)}
      {...(shown && diagramKeys(card.command, () => card.zoomed.get()))}
      onTouchStart={({ nativeEvent }) => nativeEvent.touches.length === 2 && zoomPoster()}
      style={[RINGED, { height }]}
    >
      {poster && diagram.drawing && width > 0 && !shown && (
        <DiagramPoster uri={poster} drawing={diagram.drawing} box={{ width, height }} />
      )}
      {alive && (
        <GestureDetector gesture={hands} touchAction="pan-y">
          <View style={[StyleSheet.absoluteFill, UNDER_RING]}>
            <DiagramFrame
              source={source}
              look={card.look}
              drawing={diagram.current}
              mode="card"
              attempt={diagram.attempt}
              wantsPoster={card.wantsPoster}
              handle={card.handle}
              onDrawn={diagram.onDrawn}
              onFailed={diagram.onFailed}
              onShown={card.onShown}
              onLost={card.onLost}
              onView={card.onView}
              onPoster={card.onPoster}
            />
          </View>
        </GestureDetector>
      )}
    </View>
  );
}

const nothing = () => {};
