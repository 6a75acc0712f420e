import { realKeyboard } from '../real-keyboard';
import { BUTTONS } from './controls';
import { hasLostFocus, isGone } from './focus';
import { lastKey, lastPress } from './last-input';
import { stopsIn } from './tab-stops';

const LOOK_EVERY_MS = 150;
/** As long as an answer from afar may take. */
const MOST_LOOKS = 40;
/** Who knows a better place has led the keys there by then. */
const LOST_LOOKS = 3;

const KEYS = ['Enter', ' ', 'Escape'];
/** The Enter key also sends the field of a dialog, which then shows something else. */
const SENDERS = `${BUTTONS}, [role=dialog] input`;

function around(element: Element | null): Element[] {
  const parent = element?.parentElement;
  return parent && parent !== document.body ? [parent, ...around(parent)] : [];
}

/** The nearest one in a place to what stood there. `left` is what is left of it: itself or something around it. */
function nearestIn(place: Element, left: Element) {
  const stops = stopsIn(place);
  const isBehind = (stop: Element) => left.compareDocumentPosition(stop) & Node.DOCUMENT_POSITION_FOLLOWING;
  return stops.find(isBehind) ?? stops.at(-1)!;
}

let timer: ReturnType<typeof setInterval> | undefined;

/** A press often replaces its button: "Start" by "Open". The keys would begin at the top of the page again. */
export function keepKeysNear({ key, repeat }: KeyboardEvent): void {
  // The second press of two finds nothing to press, and changes nothing.
  if (repeat || hasLostFocus()) return;
  clearInterval(timer);
  if (!KEYS.includes(key) || !document.activeElement?.matches(key === 'Enter' && realKeyboard.isUsed() ? SENDERS : BUTTONS)) return;
  let last = document.activeElement;
  let places = around(last);
  let looks = 0;
  let lost = 0;
  timer = setInterval(() => {
    if (lastPress.at > lastKey.at) return clearInterval(timer);
    if (hasLostFocus()) {
      lost = isGone(last) ? lost + 1 : 0;
      if (places[0]) stopsIn(places[0]).find((stop) => stop === last)?.focus({ preventScroll: true });
    } else if (document.activeElement) {
      // An alert has given the keys back to what opened it.
      last = document.activeElement;
      places = around(last);
      lost = 0;
    }
    if (lost === LOST_LOOKS) {
      const place = places.find((part) => part.isConnected && stopsIn(part).length > 0);
      const left = [last, ...places].find((part) => part.isConnected);
      if (place && left) nearestIn(place, left).focus({ preventScroll: true });
    }
    if (lost === LOST_LOOKS || ++looks === MOST_LOOKS) clearInterval(timer);
  }, LOOK_EVERY_MS);
}
