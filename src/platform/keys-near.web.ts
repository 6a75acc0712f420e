import type { keepKeysNear as phone } from './keys-near';
import { hasLostFocus } from './modal-dialog';
import { stopsIn } from './tab-stops';

const LOOK_EVERY_MS = 150;
/** As long as an answer from afar may take. */
const MOST_LOOKS = 40;
/** Who knows a better place has led the keys there by then. */
const LOST_LOOKS = 3;

const KEYS = ['Enter', ' ', 'Escape'];
const BUTTONS = 'button, a[href], [role=button], [role=link], [role=radio], [role=checkbox], [role=switch]';

function around(element: Element | null): Element[] {
  const parent = element?.parentElement;
  return parent && parent !== document.body ? [parent, ...around(parent)] : [];
}

/** A press often replaces its button: "Start" by "Open". The keys would begin at the top of the page again. */
export const keepKeysNear = (() => {
  let timer: ReturnType<typeof setInterval> | undefined;
  const onKeyDown = ({ key, repeat }: KeyboardEvent) => {
    if (repeat) return;
    clearInterval(timer);
    if (!KEYS.includes(key) || !document.activeElement?.matches(BUTTONS)) return;
    let last = document.activeElement;
    let places = around(last);
    let looks = 0;
    let lost = 0;
    timer = setInterval(() => {
      if (hasLostFocus()) {
        lost = last.isConnected ? 0 : lost + 1;
      } else if (document.activeElement) {
        // An alert has given the keys back to what opened it.
        last = document.activeElement;
        places = around(last);
        lost = 0;
      }
      if (lost === LOST_LOOKS) {
        const place = places.find((part) => part.isConnected && stopsIn(part).length > 0);
        if (place) stopsIn(place)[0]?.focus({ preventScroll: true });
      }
      if (lost === LOST_LOOKS || ++looks === MOST_LOOKS) clearInterval(timer);
    }, LOOK_EVERY_MS);
  };
  window.addEventListener('keydown', onKeyDown, true);
  window.addEventListener('pointerdown', () => clearInterval(timer), true);
}) satisfies typeof phone;
