import type { Frame, View } from './types';

export const NOWHERE: Frame = { x: 0, y: 0, width: 0, height: 0, pageX: 0, pageY: 0 };

/** What a sheet or a menu lies over can't be reached. */
const isCovered = ({ props }: View) => Boolean(props.accessibilityElementsHidden) || props.importantForAccessibility === 'no-hide-descendants';

/** Into one list, as this is asked after each drawing. */
function gather(view: View, isMeant: (view: View) => boolean, found: View[] = []): View[] {
  if (!isMeant(view)) return found;
  found.push(view);
  for (const child of view.children) gather(child, isMeant, found);
  return found;
}

export const allWithin = (view: View): View[] => gather(view, () => true);

/** What a person can reach on the screen, the topmost last. */
export const reachableWithin = (view: View): View[] => gather(view, (each) => !isCovered(each));

export const isText = ({ name }: View) => name === 'RCTText';
export const isField = ({ name }: View) => /TextInput/.test(name);

/** Lies over all that was there before it. */
export const isWindow = ({ name }: View) => /ModalScreen$|ModalHostView$/.test(name);

export const isWithin = (view: View, other: View): boolean => view === other || (view.parent !== undefined && isWithin(view.parent, other));

/** Other views among words are no text: whoever copies the words has a sign in their place. */
const VIEW_AMONG_WORDS = '\ufffc';

export function wordsOf(view: View): string {
  if (view.name === 'RCTRawText') return String(view.props.text ?? '');
  return /Text$/.test(view.name) ? view.children.map(wordsOf).join('') : VIEW_AMONG_WORDS;
}
