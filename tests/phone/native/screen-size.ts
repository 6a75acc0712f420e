/** The screen of both phones, in points, with what its camera and its lower edge take away. */
export const SCREEN = { width: 393, height: 852, insets: { top: 59, right: 0, bottom: 34, left: 0 } };
