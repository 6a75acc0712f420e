import { BUTTONS, CONTROLS } from './controls';
import { hasLostFocus, isGone, standIn } from './focus';
import { lastKey, lastPress } from './last-input';

const LOOK_EVERY_MS = 150;
/** As long as an answer from afar may take. */
const MOST_LOOKS = 40;
/** Who knows a better place has led the keys there by then. */
const LOST_LOOKS = 3;

const KEYS = ['Enter', ' ', 'Escape'];

/** What had the focus and all around it, from within, each with its place among its neighbours. */
type Trail = { part: Element; at: number }[];

function trailOf(element: Element | null): Trail {
  const parent = element?.parentElement;
  if (!element || !parent || element === document.body) return [];
  return [{ part: element, at: [...parent.children].indexOf(element) }, ...trailOf(parent)];
}

/** Where the focus was in each of the dialogs that lie over each other, and in the page below them. The last one comes first. */
const trails: Trail[] = [];

function note(element: Element | null) {
  const trail = trailOf(element);
  const layer = trail.at(-1)?.part;
  if (layer) trails.splice(0, trails.findIndex((other) => other.at(-1)?.part === layer) + 1, trail);
}

const isThere = (part: Element): part is HTMLElement => !isGone(part) && part.textContent !== '' && part.checkVisibility();

/**
 * What stands now where the focus was: the row that has moved up, the one before it, or what is around them. Never a button,
 * which the next press would press unasked: the Tab key and screen readers go on from there.
 */
function placeLeft(): HTMLElement | undefined {
  for (const trail of trails) {
    const left = trail.findIndex(({ part }) => isThere(part));
    const around = trail[left]?.part as HTMLElement | undefined;
    if (!around) continue;
    const at = trail[left - 1]?.at ?? 0;
    const rows = [...around.children];
    const row = [...rows.slice(at), ...rows.slice(0, at).reverse()].find(isThere);
    const place = row && !row.matches(CONTROLS) ? row : around;
    // Of a whole screen nobody wants to hear everything at once.
    const heading = place.offsetHeight >= innerHeight ? [...place.querySelectorAll('[role=heading], h1, h2')].find(isThere) : undefined;
    return heading ?? place;
  }
  return undefined;
}

let timer: ReturnType<typeof setInterval> | undefined;

function watch() {
  clearInterval(timer);
  let looks = 0;
  let lost = 0;
  timer = setInterval(() => {
    const last = trails[0]?.[0]?.part;
    if (!hasLostFocus()) {
      // An alert has given the keys back to what opened it.
      note(document.activeElement);
      lost = 0;
    } else if (last && !isGone(last)) {
      // It was shut off while it worked. Who presses beside it leaves it.
      if (lastKey.at >= lastPress.at && last instanceof HTMLElement && last.matches(BUTTONS)) last.focus({ preventScroll: true });
      lost = 0;
    } else lost += 1;
    if (lost === LOST_LOOKS) {
      const place = placeLeft();
      if (place) standIn(place);
    }
    if (lost === LOST_LOOKS || ++looks === MOST_LOOKS) clearInterval(timer);
  }, LOOK_EVERY_MS);
}

/** A press often takes its button away, or the row that it is in. The keys would begin at the top of the page again. */
function keepNear() {
  // The second press of two finds nothing to press, and changes nothing.
  if (hasLostFocus()) return;
  note(document.activeElement);
  watch();
}

export function keepKeysNear({ key, repeat }: KeyboardEvent): void {
  if (!repeat && KEYS.includes(key)) keepNear();
}

if (typeof window !== 'undefined') {
  // Screen readers press without a key, and what has the focus may go without a press.
  window.addEventListener('click', keepNear, true);
  window.addEventListener('focusin', ({ target }) => void (hasLostFocus() || note(target as Element)), true);
  window.addEventListener('focusout', ({ relatedTarget }) => void (relatedTarget ?? watch()), true);
}
