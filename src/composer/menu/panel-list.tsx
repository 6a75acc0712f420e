/*
 * Draws a panel's entries in a virtualized list that scrolls beneath the search bar and the foot
 * controls, with padding and fades that keep its first and last entries clear of both. The caller
 * owns the entries and the query, and does the filtering; the list only reacts. A new query sends
 * it back to the top, coming into view flashes its scroll indicators, and having no entries shows
 * and announces the empty text.
 */
import { useEffect, useRef, type ReactElement } from 'react';
import { StyleSheet, Text, type FlatList } from 'react-native';
import Animated, { LinearTransition } from 'react-native-reanimated';

import { useAnnounced } from '@/controls/form/announced';
import { spring } from '@/foundation/motion';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { FadedEnds } from '@/platform/faded-ends';

import { CONTROL, FOOT_INSET, footClearance, MAX_TEXT_SCALE, MENU_INSET } from './measures';

interface Props<T> {
  data: readonly T[];
  keyOf: (entry: T) => string;
  renderItem: (entry: T) => ReactElement;
  query: string;
  footer?: ReactElement | null;
  /** Said in place of a list without any entries. */
  empty?: string;
  /** The list is in view, and has something to show. */
  up?: boolean;
  /** A search bar stands over its top. */
  search?: boolean;
  /** The height of the row of controls over its foot. */
  foot?: number;
}

/** By then the panel has come to rest. */
const FLASH_AFTER_MS = 450;
const BELOW_SEARCH = 12;
/**
 * Added to the clearance for both the bottom fade and the bottom padding, so the last entry,
 * scrolled to its end, stops above the fade.
 */
const FOOT_FADE = 40;
const { damping, stiffness, mass } = spring.glide;
/**
 * Used only while the query holds more than blanks; otherwise rows that change place do so at
 * once.
 */
const GLIDE = LinearTransition.springify().damping(damping).stiffness(stiffness).mass(mass);

/** The list of a panel. It dissolves under the search bar and over the controls. */
export function PanelList<T>({
  data,
  keyOf,
  renderItem,
  query,
  footer = null,
  empty,
  up = true,
  search = true,
  foot = CONTROL,
}: Props<T>) {
  const styles = useStyles();
  const { isDark } = useTheme();
  const list = useRef<FlatList<T>>(null);
  // Zero means that no search bar is there, and the fade and the scroll indicator then fall back
  // to MENU_INSET.
  const room = search ? FOOT_INSET + CONTROL : 0;
  const clearance = footClearance(foot);
  const fade = clearance + FOOT_FADE;
  useAnnounced(up && data.length === 0 ? empty : undefined);

  // The cleanup stops a panel that leaves within 450 ms from flashing later.
  useEffect(() => {
    if (!up) return;
    const timer = setTimeout(() => list.current?.flashScrollIndicators(), FLASH_AFTER_MS);
    return () => clearTimeout(timer);
  }, [up]);
  // Compares the raw query, so even an added space returns the list to its top.
  useEffect(() => list.current?.scrollToOffset({ offset: 0, animated: false }), [query]);

  return (
    <FadedEnds top={room > 0 ? room + BELOW_SEARCH : MENU_INSET} bottom={fade}>
      <Animated.FlatList
        ref={list}
        data={data as T[]}
        keyExtractor={keyOf}
        renderItem={({ item }) => renderItem(item)}
        itemLayoutAnimation={query.trim() ? GLIDE : undefined}
        skipEnteringExitingAnimations
        ListFooterComponent={footer}
        ListEmptyComponent={
          empty ? (
            <Text maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.empty}>
              {empty}
            </Text>
          ) : null
        }
        initialNumToRender={10}
        maxToRenderPerBatch={3}
        updateCellsBatchingPeriod={100}
        windowSize={3}
        keyboardShouldPersistTaps="handled"
        contentInsetAdjustmentBehavior="never"
        indicatorStyle={isDark ? 'white' : 'black'}
        scrollIndicatorInsets={{ top: room || MENU_INSET, bottom: clearance }}
        contentContainerStyle={{ paddingTop: MENU_INSET + room, paddingBottom: fade }}
        style={styles.list}
      />
    </FadedEnds>
  );
}

const useStyles = createThemedStyles((colors) => ({
  list: { ...StyleSheet.absoluteFill },
  empty: { ...typography.footnote, paddingHorizontal: 18, paddingVertical: 12, color: colors.foregroundMuted },
}));
