import type { keepSheetForm as phone } from './sheet-form';

/** The router gives its dialogs a height in wide windows only. */
const DIALOG_IN_NARROW_WINDOW = '@media (max-width: 767.98px) { [data-presentation="modal"] { height: 79dvh } }';

/** What the router asks to know whether a sheet is to be a dialog. */
const ROOM_FOR_DIALOGS = '(min-width: 768px)';

/**
 * The router builds an open sheet anew when it becomes a dialog, or a dialog a sheet, and everything in it would be lost:
 * its pages, and what is being typed. So each stays what it was when it opened. A phone on its side has no room for dialogs.
 */
export const keepSheetForm = (() => {
  const ask = window.matchMedia.bind(window);
  window.matchMedia = (query) => {
    if (query !== ROOM_FOR_DIALOGS) return ask(query);
    const { matches, media } = ask(`${ROOM_FOR_DIALOGS} and (min-height: 500px)`);
    const lasting = { matches, media, onchange: null, addListener() {}, removeListener() {} };
    return Object.assign(new EventTarget(), lasting);
  };
  const style = document.createElement('style');
  style.textContent = DIALOG_IN_NARROW_WINDOW;
  document.head.append(style);
}) satisfies typeof phone;
