import { isComposed } from '../composed-keys';
import { FIELDS } from './controls';
import { isGone } from './focus';
import { lastPress } from './last-input';

/** In milliseconds: whoever sees that their field has gone stops typing for so long. */
const PAUSE_MS = 700;
/** They change nothing about where one writes. All other keys may lead out of a field. */
const BESIDE = ['Shift', 'AltGraph', 'Backspace', 'Dead'];

/** Where the last letter was written. */
const typed = { field: null as Element | null, at: -Infinity };

/** A form that is being sent, or was settled elsewhere, keeps its fields for a moment. */
const isOutOfReach = (field: Element) => isGone(field) || field.matches(':disabled');

const writes = (event: KeyboardEvent) =>
  isComposed(event) || BESIDE.includes(event.key) || (event.key.length === 1 && event.ctrlKey === event.altKey && !event.metaKey);

/** Whether somebody is in the midst of a word, also when its field has just gone. */
export const isTyping = (now = performance.now()) => typed.field !== null && now - typed.at < PAUSE_MS && lastPress.at < typed.at;

/**
 * Whether a key was meant for a field that has gone by itself. What is typed on goes nowhere then until there was a pause: the
 * rest of a password would be read by others, and the Enter key would send it.
 */
export function isTypedOn(event: KeyboardEvent): boolean {
  const { target, timeStamp } = event;
  const field = target instanceof Element ? target.closest(FIELDS) : null;
  const isOn = isTyping(timeStamp) && field !== typed.field && isOutOfReach(typed.field!);
  if (!isOn) typed.field = writes(event) ? field : null;
  typed.at = timeStamp;
  return isOn;
}
