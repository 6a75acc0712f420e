import type { GestureResponderEvent, HostInstance, ScrollViewProps, TextInput, TextInputChangeEvent, ViewProps } from 'react-native';
import { runOnUISync } from 'react-native-worklets';

/** Dragging a page puts the keyboard away. */
export const dragDismiss: ScrollViewProps['keyboardDismissMode'] = 'on-drag';

/** For buttons of forms: pressed, they leave the text field its focus. On phones that is so by itself. */
export const keepsFieldFocus: ViewProps = {};

/** Whether a text may have changed by pasting. Phones don't tell what changed it. */
export const mayBePasted = (_event: TextInputChangeEvent): boolean => true;

/** Puts the caret of a text field before a character. */
export const placeCaret = (field: TextInput, caret: number): void => field.setSelection(caret, caret);

/** Acts when the finger or mouse button that is down is lifted, as far as the system wants to wait for that. Phones don't. */
export const onceLifted = (act: () => void): void => act();

/** Whether a press that reached a box was meant for a control in it. On phones the control keeps it. */
export const isPressWithin = (_: GestureResponderEvent): boolean => false;

/** While it is held by a gesture a finger scrolls nothing. Phones see to that themselves. Call the result to stop. */
export const keepFinger = (_view: HostInstance, _isHeld: () => boolean): (() => void) => () => {};

/**
 * Whether an image view blurs the picture itself: in the picture's pixels, and right up to its edges. A browser blurs
 * what it has drawn: in points, and fading out towards the edges.
 */
export const BLURS_PICTURE: boolean = true;

/** Does a piece of work on the UI thread and waits for it, so that what is drawn next finds it done. */
export const runOnUINow = <Args extends unknown[]>(work: (...args: Args) => void, ...args: Args): void =>
  runOnUISync(work, ...args);

/** The app's other tabs in this browser leave the account, too, and forget it. A phone has none. */
export const tellOtherTabsOfSignOut = (): void => {};

/**
 * Calls `returned` when a browser shows the page as it was left, with all that its script held, until the returned
 * function is called. A phone's app has no such pages.
 */
export const followPageReturns = (_returned: () => void): (() => void) => () => {};

/** Saves what lies at an address under a name of its own. Null where the system's browser sees to downloads. */
export const saveFile: ((file: { url: string; name: string }) => Promise<void>) | null = null;
