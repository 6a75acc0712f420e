import { coverWindow } from '../back-button.web';
import { holdTouches, holdTouchesHere } from '../taps.web';
import { cameByKeys, hasLostFocus } from './focus';
import { noteFrameFocus } from './frame-focus';
import { addLayer, topCover } from './keys';
import { lastKey, lastPress } from './last-input';

/** Open dialogs, the topmost last. Alerts bring a dialog of their own. */
const open: Element[] = [];

/**
 * Makes an empty dialog that covers the window. It is the browser's own modal dialog: the rest of the page can be
 * neither reached nor read out, and it lies over everything.
 */
export function makeDialog(): HTMLDialogElement {
  const dialog = document.createElement('dialog');
  dialog.tabIndex = -1;
  dialog.style.cssText = `
    display: flex; position: fixed; inset: 0; width: 100%; height: 100%; max-width: none; max-height: none;
    margin: 0; padding: 0; border: 0; background: none; color: inherit; overflow: hidden; outline: none;
    pointer-events: auto;`;
  return dialog;
}

/** For what lies over the open dialogs and is none: until the returned function is called, keys don't get to them. */
export function coverDialogs(cover: Element): () => void {
  const pages = open.flatMap(({ firstElementChild }) => firstElementChild ?? []);
  for (const page of pages) page.toggleAttribute('inert', true);
  const uncover = addLayer({ cover });
  return () => {
    uncover();
    for (const page of pages) page.toggleAttribute('inert', false);
  };
}

/** For one that is closed, and would else leave unseen, beneath the dialog that it lay over. */
export function stayOnTop(dialog: HTMLDialogElement) {
  if (open.length === 0 || !('showPopover' in dialog)) return;
  dialog.popover = 'manual';
  dialog.showPopover();
}

/** What a dialog does with keys besides Escape. True when it took the key. */
export type DialogKeys = (dialog: HTMLDialogElement, key: string) => boolean;

const OPENERS = 'button, [role=button], [role=group]';

/** A menu bears the name of the button that opened it. Not every press brings the focus along. */
function openerName(): string | null {
  const { target, at } = lastPress;
  const pressed = at >= lastKey.at && target instanceof Element ? target.closest(OPENERS) : null;
  const opener = pressed ?? document.activeElement;
  if (!opener?.matches(OPENERS)) return null;
  return opener.ariaLabel || opener.textContent || null;
}

/**
 * Shows a dialog until the returned function is called. The focus then goes back to where it was. The dialog itself stays
 * in the page, out of everyone's way, until its owner takes it out.
 */
export function showDialog(dialog: HTMLDialogElement, onBack: () => void, keys?: DialogKeys): () => void {
  const byKeys = cameByKeys();
  dialog.ariaLabel = dialog.querySelector('[role=heading]')?.textContent || openerName();
  const giveFrameFocus = noteFrameFocus();
  document.body.append(dialog);
  dialog.inert = false;
  dialog.popover = null;
  dialog.showModal();
  open.push(dialog);
  // Nothing stands out for those who came by touch or mouse, until they press a key.
  const first = byKeys ? dialog.querySelector<HTMLElement>('[tabindex="0"]') : null;
  (first ?? dialog).focus({ preventScroll: true });

  /** A chosen row may have given way to others, and the focus gone with it. */
  const onKeyUp = () => {
    if (topCover() !== dialog) return;
    requestAnimationFrame(() => {
      if (dialog.open && hasLostFocus()) keys?.(dialog, 'Home');
    });
  };
  const onCancel = (event: Event) => {
    event.preventDefault();
    onBack();
  };
  // Browsers close a dialog at the second request, whatever it says.
  const onClose = () => dialog.showModal();

  window.addEventListener('keyup', onKeyUp, true);
  dialog.addEventListener('cancel', onCancel);
  dialog.addEventListener('close', onClose);
  const uncover = coverWindow({
    cover: dialog,
    back() {
      onBack();
      return true;
    },
    first: ({ key }) => keys?.(dialog, key) ?? false,
  });
  holdTouches();

  return () => {
    uncover();
    window.removeEventListener('keyup', onKeyUp, true);
    dialog.removeEventListener('cancel', onCancel);
    dialog.removeEventListener('close', onClose);
    open.splice(open.indexOf(dialog), 1);
    dialog.close();
    giveFrameFocus();
    dialog.inert = true;
    stayOnTop(dialog);
    holdTouchesHere();
  };
}
