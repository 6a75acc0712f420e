import { isComposed } from '../composed-keys';
import { escapeEmpties } from './escape-empties';
import { keepKeysNear } from './keys-near';
import { noteKey } from './last-input';
import { pressLink } from './link-keys';
import { scrollByKey } from './scroll-keys';
import { isSecondPress } from './second-press';
import { isTypedOn } from './typed-on';

/** Something that waits for keys. What came later is asked first. */
export interface KeyLayer {
  /** Set by what covers the window, such as a dialog: whatever waits below it isn't asked. */
  cover?: Element;
  /** Escape and the browser's way back, if they are its own. True when it took them. */
  back?: (by: 'key' | 'history') => boolean;
  /** Other keys, before what has the focus hears of them. True when it took the key. */
  first?: (event: KeyboardEvent) => boolean;
  /** Keys that nobody has taken. */
  last?: (event: KeyboardEvent) => void;
}

const layers: KeyLayer[] = [];

/** Gives what ends it. */
export function addLayer(layer: KeyLayer): () => void {
  layers.push(layer);
  return () => {
    const place = layers.indexOf(layer);
    if (place >= 0) layers.splice(place, 1);
  };
}

/** What lies on top and covers the window. */
export const topCover = () => layers.findLast(({ cover }) => cover)?.cover;

/** From the topmost down to what covers the window. */
const reached = () => layers.slice(Math.max(0, layers.findLastIndex(({ cover }) => cover))).reverse();

/** Leads one step back. False when nobody was there to take it. */
export const goBack = (by: 'key' | 'history') => reached().some(({ back }) => back?.(by));

function take(event: KeyboardEvent) {
  event.preventDefault();
  event.stopImmediatePropagation();
}

/** What covers the window has its keys before a field in it, which would keep them to itself. */
function hearFirst(event: KeyboardEvent) {
  if (isTypedOn(event) || isSecondPress(event, topCover())) return take(event);
  noteKey(event);
  keepKeysNear(event);
  pressLink(event);
  if (isComposed(event)) return;
  const cover = topCover();
  if (event.key === 'Escape') {
    if (cover && !escapeEmpties(event) && goBack('key')) take(event);
    return;
  }
  if (reached().some(({ first }) => first?.(event))) take(event);
}

/** Nobody has taken the key. */
function hearLast(event: KeyboardEvent) {
  if (event.defaultPrevented || isComposed(event)) return;
  if (event.key === 'Escape') {
    if (goBack('key')) event.preventDefault();
    return;
  }
  scrollByKey(event, topCover());
  for (const { last } of reached()) last?.(event);
}

// Pages are also drawn where there is no window.
if (typeof window !== 'undefined') {
  window.addEventListener('keydown', hearFirst, true);
  window.addEventListener('keydown', hearLast);
}
