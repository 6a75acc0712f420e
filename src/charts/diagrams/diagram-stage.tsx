import { StyleSheet, View, type GestureResponderEvent } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';

import { DiagramFrame } from './diagram-frame';
import { DiagramPoster } from './diagram-poster';
import type { DiagramCardState } from './use-diagram-card';
import { useDiagramHands } from './use-diagram-hands';

/** The drawing in its page, or its poster while no page has shown it. */
export function DiagramStage({ source, card }: { source: string; card: DiagramCardState }) {
  const { diagram, poster, width, height, alive, shown } = card;
  const hands = useDiagramHands(card.zoomed, alive && shown);
  /** Only a page can be pinched. A picture of one sends for it, and zooms in when it has come. */
  const pinched = ({ nativeEvent }: GestureResponderEvent) => {
    if (poster && !shown && nativeEvent.touches.length === 2) card.command('zoomIn');
  };
  return (
    <View accessible role="img" aria-label="Diagram" onTouchStart={pinched} style={{ height }}>
      {poster && diagram.drawing && width > 0 && !shown && (
        <DiagramPoster uri={poster} drawing={diagram.drawing} box={{ width, height }} />
      )}
      {alive && (
        <GestureDetector gesture={hands} touchAction="pan-y">
          <View style={StyleSheet.absoluteFill}>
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
