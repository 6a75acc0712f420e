import type { ViewStyle } from 'react-native';

/** For a list that only scrolls up and down, in a screen that has a sideways gesture of its own. */
export const scrollsDown: ViewStyle = {};
