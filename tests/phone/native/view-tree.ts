import type { Frame, View } from './types';

export const NOWHERE: Frame = { x: 0, y: 0, width: 0, height: 0, pageX: 0, pageY: 0 };

/** What a sheet or a menu lies over can't be reached. */
const isCovered = ({ props }: View) => Boolean(props.accessibilityElementsHidden) || props.importantForAccessibility === 'no-hide-descendants';

export const allWithin = (view: View): View[] => [view, ...view.children.flatMap(allWithin)];

/** What a person can reach on the screen, the topmost last. */
export const reachableWithin = (view: View): View[] => (isCovered(view) ? [] : [view, ...view.children.flatMap(reachableWithin)]);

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
