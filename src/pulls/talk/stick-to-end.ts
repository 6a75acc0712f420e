import type { FlatList, FlatListProps, ScrollView } from 'react-native';

/** Nearer to its end than this, a list follows what comes in. */
const NEAR = 30;

interface Place {
  /** How far the view's lower edge is from the end of the content. */
  left: number;
  content: number;
  view: number;
}

type Scrolling = Pick<
  FlatListProps<unknown>,
  'onScroll' | 'onScrollBeginDrag' | 'onScrollEndDrag' | 'onContentSizeChange' | 'onLayout'
>;

/** Keeps a list at its end while it grows, until somebody scrolls away from there. */
export function followEnd<Row>(sticks: boolean) {
  let list: FlatList<Row> | null = null;
  let isDragged = false;
  let last: Place | undefined;
  // The list itself only guesses how tall the rows are that it hasn't drawn, and would take its miss for a person's scroll.
  const toEnd = () => (list?.getScrollResponder() as unknown as ScrollView | undefined)?.scrollToEnd({ animated: false });
  const follow = () => {
    if (sticks) toEnd();
  };
  const placeOf: (event: Parameters<NonNullable<Scrolling['onScroll']>>[0]) => Place = ({ nativeEvent }) => {
    const { contentOffset, contentSize, layoutMeasurement } = nativeEvent;
    const view = layoutMeasurement.height;
    return { left: contentSize.height - contentOffset.y - view, content: contentSize.height, view };
  };

  const handlers: Scrolling = {
    onContentSizeChange: follow,
    onLayout: follow,
    onScrollBeginDrag() {
      isDragged = true;
      sticks = false;
    },
    onScrollEndDrag(event) {
      isDragged = false;
      sticks = placeOf(event).left <= NEAR;
    },
    // A wheel and a browser's finger tell of no drag. What only grew was not scrolled.
    onScroll(event) {
      const place = placeOf(event);
      const isMoved = place.content === last?.content && place.view === last.view && place.left !== last.left;
      if (isMoved && !isDragged) sticks = place.left <= NEAR;
      last = place;
    },
  };
  return {
    handlers,
    attach: (next: FlatList<Row> | null) => void (list = next),
    /** Goes there, and stays. */
    stick() {
      sticks = true;
      toEnd();
    },
  };
}
