import { createContext, useContext, useEffect, useRef } from 'react';
import { FlatList, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { DOCK_KEYBOARD_GAP, useDockBottom, useShellInsets } from '@/app-state/shell-geometry';
import { FitHeight } from '@/controls/fit-height';
import { useLingeringValue } from '@/controls/use-lingering';
import { useKeyboardLift } from '@/foundation/keyboard-lift';
import { useColors } from '@/foundation/theme/theme';

import { LEAVE_MS, LIST_MAX_ROWS, LIST_ROW } from '../metrics';
import { paletteHeight } from './palette-height';
import { PaletteLine } from './palette-line';
import type { PaletteRow } from './palette-rows';
import type { Palette } from './use-command-palette';

/** How high the composer is going to be without the list, in points. */
export const ComposerRoom = createContext(0);

const FIRST_ROWS = Math.ceil(LIST_MAX_ROWS);

/** Opens above the field while something is offered. */
export function PalettePanel({ palette: { open, rows, choose, marked } }: { palette: Palette }) {
  const shown = useLingeringValue(open ? rows : null, LEAVE_MS);
  return (
    <FitHeight open={open}>
      {shown && (
        <View aria-hidden={!open} style={!open && styles.untouchable}>
          <PaletteList rows={shown} marked={marked} onChoose={choose} />
        </View>
      )}
    </FitHeight>
  );
}

interface ListProps {
  rows: readonly PaletteRow[];
  marked: string | null;
  onChoose: (row: PaletteRow) => void;
}

function PaletteList({ rows, marked, onChoose }: ListProps) {
  const list = useRef<FlatList<PaletteRow>>(null);
  const place = rows.findIndex(({ id }) => id === marked);
  useEffect(() => {
    if (place >= 0) list.current?.scrollToIndex({ index: place, viewPosition: 0.5, animated: false });
  }, [place]);

  const { hairline } = useColors();
  const { height: windowHeight } = useWindowDimensions();
  const { top } = useShellInsets();
  const dockBottom = useDockBottom();
  const keyboard = useKeyboardLift();
  const composer = useContext(ComposerRoom);
  const count = Math.min(rows.length, LIST_MAX_ROWS);
  const room = useAnimatedStyle(() => {
    const bottom = Math.max(dockBottom, DOCK_KEYBOARD_GAP - keyboard.height.get());
    return { height: paletteHeight({ windowHeight, top, bottom, composer, rows: count, rowHeight: LIST_ROW }) };
  });
  return (
    <>
      <Animated.View style={room}>
        <FlatList
          ref={list}
          data={rows}
          extraData={marked}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => <PaletteLine row={item} marked={item.id === marked} onChoose={onChoose} />}
          getItemLayout={(_, index) => ({ length: LIST_ROW, offset: LIST_ROW * index, index })}
          initialNumToRender={FIRST_ROWS}
          maxToRenderPerBatch={FIRST_ROWS}
          windowSize={3}
          keyboardShouldPersistTaps="always"
          showsVerticalScrollIndicator={false}
          alwaysBounceVertical={false}
          aria-label="Mentions and commands"
        />
      </Animated.View>
      <View style={[styles.rule, { backgroundColor: hairline }]} />
    </>
  );
}

const styles = StyleSheet.create({
  untouchable: { pointerEvents: 'none' },
  rule: { height: StyleSheet.hairlineWidth },
});
