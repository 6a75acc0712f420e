/**
 * Tells of every press on something in a view, and of each step of a drag there, by mouse, finger and keys, until the
 * returned function is called.
 */
export function followPresses(view: HTMLElement, onPress: () => void): () => void {
  const move = ({ buttons }: PointerEvent) => {
    if (buttons !== 0) onPress();
  };
  // What is pressed may keep its events to itself.
  view.addEventListener('click', onPress, true);
  view.addEventListener('keydown', onPress, true);
  view.addEventListener('pointermove', move, true);
  return () => {
    view.removeEventListener('click', onPress, true);
    view.removeEventListener('keydown', onPress, true);
    view.removeEventListener('pointermove', move, true);
  };
}
