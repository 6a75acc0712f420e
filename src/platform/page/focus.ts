/** Whether the focus came to where it is by keys. That of a text field tells nothing: browsers always show it. */
export const cameByKeys = () =>
  !!document.activeElement?.matches(':focus-visible:not(input, textarea, [contenteditable])');

/** The focus leaves what can no longer be reached only after the next frame. */
export const hasLostFocus = () =>
  document.activeElement === document.body || document.activeElement?.closest('[inert]') != null;

/** Out of reach for good. A button that is at work is out of reach, too, but comes back. */
export const isGone = (element: Element) => !element.isConnected || element.closest('[inert], [aria-hidden=true]') !== null;
