import { SCREEN } from '../native/screen-size';
import type { Props, View } from '../native/types';
import { NOWHERE } from '../native/view-tree';

const HEIGHT = 336;

interface Wires {
  send(view: View, type: string, payload?: Props): void;
  /** Tells the app of something that befalls the phone as a whole. */
  emit(name: string, body: Props): void;
  later(run: () => void): void;
  isShown(view: View): boolean;
  /** Whether the window that it lies in can have the keyboard yet. */
  hasWindow(view: View): boolean;
  /** The view of the package through which the app follows the keyboard. */
  followers(): View[];
}

/** Which field is written in, and the keyboard that comes with it. */
export function createKeyboard({ send, emit, later, isShown, hasWindow, followers }: Wires) {
  let focused: View | undefined;
  let isUp = false;

  function move(height: number) {
    isUp = height > 0;
    const target = focused?.tag ?? -1;
    const event = { height, progress: isUp ? 1 : 0, duration: 250, target };
    const { x, y, width, height: fieldHeight, pageX, pageY } = focused?.frame ?? NOWHERE;
    const layout = { x, y, width, height: fieldHeight, absoluteX: pageX, absoluteY: pageY };
    for (const view of followers()) {
      for (const type of ['topKeyboardMoveStart', 'topKeyboardMove', 'topKeyboardMoveEnd']) send(view, type, event);
      send(view, 'topFocusedInputLayoutChanged', { target, parentScrollViewTarget: -1, layout });
    }
    const frame = { screenX: 0, screenY: SCREEN.height - height, width: SCREEN.width, height };
    for (const when of ['Will', 'Did']) {
      const name = `keyboard${when}${isUp ? 'Show' : 'Hide'}`;
      emit(`KeyboardController::${name}`, { ...event, timestamp: 1, type: 'default', appearance: 'light' });
      emit(name, { duration: 250, easing: 'keyboard', startCoordinates: frame, endCoordinates: frame, isEventFromThisApp: true });
    }
  }

  function blur() {
    const left = focused;
    if (!left) return;
    focused = undefined;
    later(() => {
      if (isShown(left)) send(left, 'topBlur');
      if (!focused) move(0);
    });
  }

  function focus(view: View) {
    if (focused === view) return;
    blur();
    focused = view;
    // It does not come later by itself, either.
    const comes = hasWindow(view);
    later(() => {
      send(view, 'topFocus');
      if (comes) move(HEIGHT);
    });
  }

  return {
    focus,
    isUp: () => isUp,
    blur,
    /** What the app tells a text field to do. */
    command(view: View, name: string, args: unknown[]) {
      if (name === 'focus') focus(view);
      if (name === 'blur' && focused === view) blur();
      if (name === 'setTextAndSelection' && typeof args[1] === 'string') view.text = args[1];
    },
    /** A field that is gone takes the keyboard with it. */
    follow() {
      if (focused && !isShown(focused)) blur();
    },
    /** A view that has come may be a field that takes the focus by itself. */
    arrive(view: View) {
      if (view.props.autoFocus) focus(view);
    },
  };
}
