import type { slideAway as phone } from './slide-away';

/**
 * The router's sheets slide away only when the person dismisses them, and are gone at once when the app leaves their
 * screen. So the app does what the person would do, and the sheet then leaves the screen by itself.
 */
export const slideAway = ((leave) => {
  const sheet = [...document.querySelectorAll<HTMLElement>('[data-vaul-drawer]')].at(-1);
  if (!sheet) return leave();
  const isOpen = () => sheet.dataset.state === 'open';
  if (!isOpen()) return;
  sheet.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true }));
  // A sheet that can't be dismissed just now takes no notice.
  setTimeout(() => isOpen() && leave(), 50);
}) satisfies typeof phone;
