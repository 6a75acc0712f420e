import type { HostInstance } from 'react-native';

/** While it is held by a gesture a finger scrolls nothing. Phones see to that themselves. Call the result to stop. */
export const keepFinger = (_view: HostInstance, _isHeld: () => boolean): (() => void) => () => {};
