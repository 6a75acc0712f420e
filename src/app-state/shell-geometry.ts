import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

/** Below the safe top. */
export const TOP_BAR_HEIGHT = 56;
/** The composer at rest. */
export const DOCK_BAR_HEIGHT = 48;
/** Between the open keyboard and the dock. */
export const DOCK_KEYBOARD_GAP = 8;

/** The places of the two pages on the drawer's axis. */
export const PAGE = { threads: 0, chat: 1 } as const;
export type Page = (typeof PAGE)[keyof typeof PAGE];

/** The window is wide enough to keep the thread list beside the chat from here on. */
const DOCKED_FROM = 760;
const DOCKED_LIST = 320;
const DOCKED_LIST_TOP = 24;
const LIST_SHARE = 0.82;
const WIDEST_LIST = 420;
const WIDEST_COLUMN = 720;

interface Sides {
  left: number;
  right: number;
}

/** Where the thread list, the chat and its column of text lie in a window. */
export function shellFrame(windowWidth: number, safe: Sides) {
  const usable = Math.max(0, windowWidth - safe.left - safe.right);
  const docked = usable >= DOCKED_FROM;
  const beside = docked ? DOCKED_LIST : 0;
  const width = usable - beside;
  const column = Math.min(width, WIDEST_COLUMN);
  return {
    docked,
    /** From the window's edges to the chat. */
    left: safe.left + beside,
    right: safe.right,
    width,
    column,
    /** From the chat's edges to its column. */
    gutter: Math.floor((width - column) / 2),
    list: docked ? DOCKED_LIST : Math.round(Math.min(usable * LIST_SHARE, WIDEST_LIST)),
  };
}

export const useShellFrame = () => shellFrame(useWindowDimensions().width, useSafeAreaInsets());

/** For what stands in the chat's column under the top bar. */
export function useShellInsets() {
  const { top, bottom } = useSafeAreaInsets();
  const { left, right, gutter } = useShellFrame();
  return { top: top + TOP_BAR_HEIGHT, bottom, left: left + gutter, right: right + gutter };
}

/** From the window's bottom to the dock, which may reach a little into the room of the home indicator. */
export function useDockBottom() {
  const { bottom } = useSafeAreaInsets();
  return (bottom > 0 ? bottom - 6 : 12) + 5;
}

export function useListTopInset() {
  const { top } = useSafeAreaInsets();
  return top + (useShellFrame().docked ? DOCKED_LIST_TOP : TOP_BAR_HEIGHT);
}
