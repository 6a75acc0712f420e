interface Swipe {
  /** How far down the sheet is held, in points. */
  onMove: (distance: number) => void;
  onEnd: (closes: boolean) => void;
}

/** Beyond this share of the sheet, or faster than this many points a millisecond, it closes. */
const FAR = 0.3;
const FAST = 0.4;
/** In milliseconds: a finger that has rested for so long throws nothing. */
const REST = 100;

/** Whether something between a touched place and the sheet can still be scrolled up or pulled: then that has the finger. */
function isScrolled(target: EventTarget | null, sheet: HTMLElement) {
  for (let at = target as HTMLElement | null; at && at !== sheet; at = at.parentElement) {
    if (at.scrollTop > 0 || at.matches('input, textarea, [contenteditable], [data-pulled]')) return true;
  }
  return false;
}

/** Follows fingers that pull a sheet down, until the returned function is called. */
export function followSwipes(sheet: HTMLElement, { onMove, onEnd }: Swipe): () => void {
  let start: { x: number; y: number } | null = null;
  let last = { y: 0, at: 0, speed: 0 };
  let isHeld = false;

  const begin = ({ touches, target }: TouchEvent) => {
    // A second finger takes nothing from the one that holds the sheet.
    if (isHeld && touches.length > 1) return;
    const [touch] = touches;
    start = touch && touches.length === 1 && !isScrolled(target, sheet) ? { x: touch.clientX, y: touch.clientY } : null;
  };
  const move = (event: TouchEvent) => {
    const [touch] = event.touches;
    if (!start || !touch) return;
    const distance = touch.clientY - start.y;
    // The first stretch decides whose gesture it is: one that is let pass belongs to the browser.
    if (!isHeld && distance <= Math.abs(touch.clientX - start.x)) {
      start = null;
      return;
    }
    // While a flung page still glides the browser keeps the finger, but at its top it has nothing to scroll.
    if (event.cancelable) event.preventDefault();
    const speed = isHeld ? (touch.clientY - last.y) / Math.max(1, event.timeStamp - last.at) : 0;
    isHeld = true;
    last = { y: touch.clientY, at: event.timeStamp, speed };
    onMove(Math.max(0, distance));
  };
  const end = ({ type, timeStamp }: TouchEvent) => {
    if (isHeld && start) {
      const isFar = last.y - start.y > FAR * sheet.offsetHeight;
      const speed = timeStamp - last.at > REST ? 0 : last.speed;
      onEnd(type === 'touchend' && (speed > FAST || (isFar && speed > -FAST)));
    }
    isHeld = false;
    start = null;
  };

  sheet.addEventListener('touchstart', begin, { passive: true });
  sheet.addEventListener('touchmove', move, { passive: false });
  sheet.addEventListener('touchend', end);
  sheet.addEventListener('touchcancel', end);
  return () => {
    sheet.removeEventListener('touchstart', begin);
    sheet.removeEventListener('touchmove', move);
    sheet.removeEventListener('touchend', end);
    sheet.removeEventListener('touchcancel', end);
  };
}

/** Whether somebody has written something in a sheet. Then a pull or a press beside it mustn't close it. */
export const holdsWords = (sheet: HTMLElement): boolean =>
  [...sheet.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>('input, textarea')].some(({ value }) => value.trim() !== '');

/** So far a grip has to be drawn to count, in points. */
const DRAWN = 40;

/** Lets the upper edge of a sheet be drawn up or down. A press on it alone draws it up. */
export function followGrip(grip: HTMLElement, sheet: HTMLElement, onEnd: (way: 'up' | 'down') => void): () => void {
  let start: number | null = null;
  const begin = (event: PointerEvent) => {
    start = event.clientY;
    grip.setPointerCapture(event.pointerId);
  };
  const move = ({ clientY }: PointerEvent) => {
    if (start !== null) sheet.style.transform = `translateY(${Math.max(0, clientY - start)}px)`;
  };
  const end = ({ type, clientY }: PointerEvent) => {
    if (start === null) return;
    const distance = clientY - start;
    start = null;
    sheet.style.transform = '';
    if (type === 'pointerup' && (distance > DRAWN || distance <= 0)) onEnd(distance > DRAWN ? 'down' : 'up');
  };
  // The sheet would follow the same finger.
  const keep = (event: TouchEvent) => event.stopPropagation();
  grip.addEventListener('pointerdown', begin);
  grip.addEventListener('pointermove', move);
  grip.addEventListener('pointerup', end);
  grip.addEventListener('pointercancel', end);
  grip.addEventListener('touchstart', keep);
  return () => {
    grip.removeEventListener('pointerdown', begin);
    grip.removeEventListener('pointermove', move);
    grip.removeEventListener('pointerup', end);
    grip.removeEventListener('pointercancel', end);
    grip.removeEventListener('touchstart', keep);
  };
}
