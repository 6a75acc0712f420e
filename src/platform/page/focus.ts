/** Whether the focus came to where it is by keys. That of a text field tells nothing: browsers always show it. */
export const cameByKeys = () =>
  !!document.activeElement?.matches(':focus-visible:not(input, textarea, [contenteditable])');

/** What has the focus only until somebody knows a better place for it. */
let standsIn: HTMLElement | null = null;

/** The focus leaves what can no longer be reached only after the next frame. */
export const hasLostFocus = () =>
  [document.body, standsIn].includes(document.activeElement as HTMLElement) || document.activeElement?.closest('[inert]') != null;

/** Out of reach for good. A button that is at work is out of reach, too, but comes back. */
export const isGone = (element: Element) => !element.isConnected || element.closest('[inert], [aria-hidden=true]') !== null;

/** Gives the focus to a part of the page that can't be pressed, for as long as it keeps it. */
export function standIn(part: HTMLElement): void {
  const isFocusable = part.hasAttribute('tabindex');
  if (!isFocusable) part.tabIndex = -1;
  standsIn = part;
  part.addEventListener(
    'blur',
    () => {
      if (standsIn === part) standsIn = null;
      if (!isFocusable) part.removeAttribute('tabindex');
    },
    { once: true },
  );
  part.focus({ preventScroll: true });
}
