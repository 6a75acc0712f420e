import type { RefObject } from 'react';

/** Nothing but the view can be reached while it is modal. Phones have `accessibilityViewIsModal` for that. */
export const useModalView = (_view: RefObject<object | null>, _isModal: boolean): void => {};
