import { useWindowDimensions } from 'react-native';

/** Of a phone on its side, on which the keyboard leaves room for little more than what is written in. */
const LOW = 500;

export const useLowWindow = () => useWindowDimensions().height < LOW;

/** Of a phone whose browser shows everything at twice its size. */
const NARROW = 300;

export const useNarrowWindow = () => useWindowDimensions().width < NARROW;
