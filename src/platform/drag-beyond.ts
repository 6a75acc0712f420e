import type { ViewProps } from 'react-native';

/** Handlers for a view with a pan gesture. Phones report a drag beyond the view's edges like any other. */
export const dragBeyond = (_follow: (x: number) => void): ViewProps => ({});
