import type { AlertButton } from 'react-native';

import { coverWindow } from '../back-button.web';
import { colorScheme } from '../color-scheme.web';
import { holdTouches, holdTouchesHere } from '../taps.web';
import { ALERT_STYLES, EXIT_MS } from './alert-styles';
import { cameByKeys } from './focus';
import { noteFrameFocus } from './frame-focus';
import { lastKey, lastPress } from './last-input';

/** Whoever writes stops for so long once they have seen it. */
const PAUSE_MS = 600;

/** When the last letter was typed into a field, if nothing else was pressed since. */
function typedAt(): number {
  const { key, target, at } = lastKey;
  const isLetter = key.length === 1 && target instanceof Element && target.matches('input, textarea');
  return isLetter && at > lastPress.at ? at : -Infinity;
}

interface AlertDialog {
  title: string;
  message?: string;
  buttons: AlertButton[];
  /** Whether it may be left without an answer. */
  cancelable: boolean;
  scheme: () => 'light' | 'dark';
  /** Called once, with the pressed button, or null when the alert was left without an answer. */
  onAnswer(button: AlertButton | null): void;
}

/**
 * Draws an alert in a browser as a phone draws its own. The browser's modal dialog keeps the focus inside, hides the
 * rest from screen readers and lies over everything, the app's own sheets included. Gives what takes it away unanswered.
 */
export function openAlertDialog({ title, message, buttons, cancelable, scheme, onAnswer }: AlertDialog): () => void {
  const dialog = element('dialog', 'korvu-alert');
  const dress = () => void (dialog.style.colorScheme = scheme());
  dress();
  const unwatch = colorScheme.watch(dress);
  dialog.setAttribute('role', 'alertdialog');

  const words = element('div', 'korvu-alert-words');
  if (title) words.append(labelled(dialog, 'aria-labelledby', element('h2', 'korvu-alert-title', title)));
  if (message) words.append(labelled(dialog, 'aria-describedby', element('p', 'korvu-alert-message', message)));

  const actions = element('div', 'korvu-alert-actions');
  const main = mainButton(buttons);
  const drawn = inReadingOrder(buttons).map((button) => {
    const node = element('button', 'korvu-alert-button', button.text ?? 'OK');
    node.type = 'button';
    node.dataset.look = button.style === 'destructive' ? 'destructive' : button === main ? 'main' : 'plain';
    node.autofocus = button === safestButton(buttons);
    node.addEventListener('click', () => answer(button));
    return node;
  });
  actions.append(...drawn);

  const card = element('div', 'korvu-alert-card');
  card.append(words, actions);
  dialog.append(card);

  let isOver = false;
  function close() {
    if (isOver) return;
    isOver = true;
    unwatch();
    uncover();
    dialog.close();
    giveFrameFocus();
    holdTouchesHere();
    // It fades out as a picture of itself.
    dialog.inert = true;
    dialog.setAttribute('aria-hidden', 'true');
    setTimeout(() => dialog.remove(), EXIT_MS);
  }
  function answer(button: AlertButton | null) {
    if (isOver) return;
    // Closed first: what the answer does may move the focus, or need the click that it comes from.
    close();
    onAnswer(button);
  }

  /** Escape and the phone's back gesture: they say no, or take note when there is nothing to choose. */
  function leave() {
    const no = buttons.length === 1 ? buttons[0] : buttons.find((button) => button.style === 'cancel');
    if (cancelable) answer(null);
    else if (no) answer(no);
  }
  dialog.addEventListener('cancel', (event) => {
    event.preventDefault();
    leave();
  });
  // It may come by itself, and whoever writes on would answer it unread with the next blank.
  let writtenAt = typedAt();
  const uncover = coverWindow({
    cover: dialog,
    back() {
      leave();
      return true;
    },
    first({ key }) {
      dialog.toggleAttribute('data-keys', true);
      if (performance.now() - writtenAt > PAUSE_MS) return false;
      writtenAt = performance.now();
      return key === ' ' || key === 'Enter';
    },
  });
  // Browsers close a dialog at the second Escape, whatever it says.
  dialog.addEventListener('close', () => {
    if (!isOver) dialog.showModal();
  });

  // A press beside the card, and not a text selection that ends there.
  let pressedBeside = false;
  dialog.addEventListener('pointerdown', (event) => (pressedBeside = event.target === dialog));
  dialog.addEventListener('click', (event) => {
    if (cancelable && pressedBeside && event.target === dialog) answer(null);
  });

  // The ring around the focused button is for those who came by keys. A browser would draw it for everybody.
  dialog.toggleAttribute('data-keys', cameByKeys());

  // The sheets and menus below close at a press or a key outside of them.
  for (const type of OUTSIDE_EVENTS) dialog.addEventListener(type, (event) => event.stopPropagation());

  addStyles();
  const giveFrameFocus = noteFrameFocus();
  document.body.append(dialog);
  dialog.showModal();
  holdTouches();
  const isTight = drawn.some(isSqueezed);
  actions.dataset.layout = buttons.length > 2 ? 'column' : isTight ? 'column-reverse' : 'row';
  return close;
}

const OUTSIDE_EVENTS = ['pointerdown', 'mousedown', 'touchstart', 'click', 'focusin', 'keydown'];

/** Words may run into the room beside them without being cut. */
function isSqueezed(button: HTMLElement) {
  const { offsetWidth } = button;
  button.style.flex = 'none';
  const wanted = button.offsetWidth;
  button.style.flex = '';
  return wanted > offsetWidth;
}

/** The button that stands out: the preferred one, or else the only one that neither cancels nor destroys. */
function mainButton(buttons: AlertButton[]) {
  const plain = buttons.filter((button) => button.style !== 'cancel' && button.style !== 'destructive');
  return buttons.find((button) => button.isPreferred) ?? (plain.length === 1 ? plain[0] : undefined);
}

/** Return must not destroy anything. */
function safestButton(buttons: AlertButton[]) {
  const destroys = buttons.some((button) => button.style === 'destructive');
  return (destroys ? buttons.find((button) => button.style !== 'destructive') : mainButton(buttons)) ?? buttons[0];
}

/** Phones put the cancel button first in a row of two and last in a column. */
function inReadingOrder(buttons: AlertButton[]) {
  const isCancel = (button: AlertButton) => Number(button.style === 'cancel');
  const direction = buttons.length > 2 ? 1 : -1;
  return [...buttons].sort((a, b) => direction * (isCancel(a) - isCancel(b)));
}

function element<Tag extends keyof HTMLElementTagNameMap>(tag: Tag, className: string, text = '') {
  const node = document.createElement(tag);
  node.className = className;
  node.textContent = text;
  return node;
}

function labelled(dialog: HTMLElement, attribute: string, label: HTMLElement) {
  label.id = `${label.className}-${(labels += 1)}`;
  dialog.setAttribute(attribute, label.id);
  return label;
}
let labels = 0;

function addStyles() {
  if (document.getElementById('korvu-alert-styles')) return;
  const styles = element('style', '', ALERT_STYLES);
  styles.id = 'korvu-alert-styles';
  document.head.append(styles);
}
