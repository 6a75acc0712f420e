import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { FrostPane } from '@/controls/frost';
import { useColors } from '@/foundation/theme/theme';
import { FadedEnds } from '@/platform/faded-ends';

const FADE = 16;

/** The ground of the chat once more, over the top of its messages: nothing is half seen among the buttons of the top bar. */
export function UnderBar({ height }: { height: number }) {
  const { height: windowHeight } = useWindowDimensions();
  const { background } = useColors();
  return (
    <View aria-hidden style={[styles.band, { height }]}>
      <FadedEnds top={0} bottom={FADE}>
        {/* A wallpaper has to lie as it does behind the messages. */}
        <View style={{ height: windowHeight, backgroundColor: background }}>
          <FrostPane />
        </View>
      </FadedEnds>
    </View>
  );
}

const styles = StyleSheet.create({
  band: { position: 'absolute', top: 0, left: 0, right: 0, overflow: 'hidden', pointerEvents: 'none' },
});
