import type { dropSlippedTaps as phone } from './slipped-taps';

const CONTROLS = '[tabindex], a, button, input, textarea, select, label, summary';

/** What lies under a press: a control, or else the ground. */
const pressed = ({ target }: Event) => (target instanceof Element ? (target.closest(CONTROLS) ?? target) : null);

const nameOf = (control: Element) => control.ariaLabel ?? control.textContent;

/** Whether a click on one control belongs to a touch that began on the other. */
function isSame(touched: Element, clicked: Element): boolean {
  if (touched.contains(clicked) || clicked.contains(touched)) return true;
  // Browsers forgive a finger that lands beside a control. A control may have been drawn anew.
  return touched.isConnected ? !touched.matches(CONTROLS) : nameOf(touched) === nameOf(clicked);
}

/**
 * Chrome clicks what lies under the finger as it is lifted. In a list that another device had just shortened, that was
 * the next row: the thread moved into the wrong project.
 */
export const dropSlippedTaps = (() => {
  let touched: Element | null = null;
  const begin = (event: PointerEvent) => {
    touched = event.pointerType === 'touch' ? pressed(event) : null;
  };
  const click = (event: MouseEvent) => {
    const [began, clicked] = [touched, pressed(event)];
    // A touch clicks once. What follows comes from the label of a field.
    touched = null;
    // Keys and the app itself click, too.
    if ((event as PointerEvent).pointerType !== 'touch' || !began || !clicked || isSame(began, clicked)) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  addEventListener('pointerdown', begin, { capture: true, passive: true });
  addEventListener('click', click, { capture: true });
}) satisfies typeof phone;
