/** Whether the last touch stopped a page that still moved, and meant nothing on it. Phones keep such a touch to themselves. */
export function stoppedScroll(): boolean {
  'worklet';
  return false;
}
