import { CONTROLS } from './controls';

/**
 * Tells of every press on a control in a view, and of each step of a drag there, by mouse, finger and keys, until the
 * returned function is called. A tap on plain words does nothing.
 */
export function followPresses(view: HTMLElement, onPress: () => void): () => void {
  const press = ({ target }: Event) => {
    const control = target instanceof Element ? target.closest(CONTROLS) : null;
    if (control && control !== view && view.contains(control)) onPress();
  };
  const move = (event: PointerEvent) => {
    if (event.buttons !== 0) press(event);
  };
  // What is pressed may keep its events to itself.
  view.addEventListener('click', press, true);
  view.addEventListener('keydown', press, true);
  view.addEventListener('pointermove', move, true);
  return () => {
    view.removeEventListener('click', press, true);
    view.removeEventListener('keydown', press, true);
    view.removeEventListener('pointermove', move, true);
  };
}
