import type { MouseEvent } from 'react';

import { focusedField } from './focused-field';
import { BUTTONS, FIELDS } from './page/controls';
import { download } from './page/download';
import type * as phone from './small-differences';

/** In a browser any scrolling would count, also that which brings a field into sight that the keys have just reached. */
export const dragDismiss: typeof phone.dragDismiss = 'none';

export const keepsFieldFocus = {
  onMouseDown: (event: MouseEvent) => void (focusedField.get() && event.preventDefault()),
} as typeof phone.keepsFieldFocus;

export const mayBePasted = ((event) =>
  (event.nativeEvent as unknown as InputEvent).inputType === 'insertFromPaste') satisfies typeof phone.mayBePasted;

export const placeCaret = ((field, caret) =>
  (field as unknown as HTMLTextAreaElement).setSelectionRange(caret, caret)) satisfies typeof phone.placeCaret;

/** To browsers a finger has pressed only once it is lifted, and without a press they open no picker. */
export const onceLifted = ((act) => {
  const end = new AbortController();
  const options = { capture: true, signal: end.signal };
  addEventListener('pointerup', () => (end.abort(), act()), options);
  addEventListener('pointercancel', () => end.abort(), options);
}) satisfies typeof phone.onceLifted;

const PRESSED = `${FIELDS}, ${BUTTONS}, [role=slider]`;

export const isPressWithin = (({ target, currentTarget }) => {
  const [pressed, box] = [target, currentTarget] as unknown as Element[];
  const control = pressed?.closest(PRESSED);
  return Boolean(control && control !== box && box?.contains(control));
}) satisfies typeof phone.isPressWithin;

/** A browser would scroll with a finger that has been held still at first, and take it from the gesture. */
export const keepFinger: typeof phone.keepFinger = (view, isHeld) => {
  const element = view as unknown as HTMLElement;
  const moved = (event: TouchEvent) => {
    if (event.cancelable && isHeld()) event.preventDefault();
  };
  element.addEventListener('touchmove', moved, { passive: false });
  return () => element.removeEventListener('touchmove', moved);
};

export const BLURS_PICTURE = false satisfies typeof phone.BLURS_PICTURE;

/** A browser has one thread for everything. */
export const runOnUINow = ((work, ...args) => work(...args)) satisfies typeof phone.runOnUINow;

/** The sign-in kit of each tab listens here, and asks the service who is signed in now. */
export function tellOtherTabsOfSignOut(): void {
  const channel = new BroadcastChannel('clerk');
  channel.postMessage({ type: 'signout' });
  channel.close();
}

export const followPageReturns = ((returned) => {
  const hear = ({ persisted }: PageTransitionEvent) => {
    if (persisted) returned();
  };
  window.addEventListener('pageshow', hear);
  return () => window.removeEventListener('pageshow', hear);
}) satisfies typeof phone.followPageReturns;

/** A browser names what it downloads from elsewhere after its address, so the page fetches it first. */
export const saveFile = (async ({ url, name }) => {
  const answer = await fetch(url);
  if (!answer.ok) throw new Error(`The file answered with status ${answer.status}.`);
  download(await answer.blob(), name);
}) satisfies typeof phone.saveFile;
