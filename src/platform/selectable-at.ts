/**
 * Whether dragging a mouse from this place of the window selects text there, so that the drag means nothing else. On a
 * phone text is selected by holding it.
 */
export function isSelectableAt(_x: number, _y: number): boolean {
  'worklet';
  return false;
}
