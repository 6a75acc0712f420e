import type { GestureResponderEvent } from 'react-native';

/** Whether a press that reached a box was meant for a control in it. On phones the control keeps it. */
export const isPressWithin = (_: GestureResponderEvent): boolean => false;
