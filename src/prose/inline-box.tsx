import { Platform, useWindowDimensions, type ViewProps, type ViewStyle } from 'react-native';

/**
 * For a view among words. A phone rests its bottom edge on the line of the text; a browser would look for a line of
 * text inside it, unless it is told that there is none.
 */
export const inlineBox = Platform.OS === 'web' ? ({ contain: 'layout' } as ViewStyle) : undefined;

/** The same view's mark, by which the page's style keeps it on the line of the text also when that is copied. */
export const inlineMark: ViewProps | undefined =
  Platform.OS === 'web' ? ({ dataSet: { inline: '' } } as object) : undefined;

/** The height of capitals as a share of the font size. */
const CAPITALS = 0.76;

/** Centres a view of a height on the capitals beside it, without making the line taller. */
export function lineMargins(height: number, textSize: number): ViewStyle {
  const margin = -(height - textSize * CAPITALS) / 2;
  return { marginTop: margin, marginBottom: margin };
}

/**
 * The size of a view among words. Android enlarges it by the phone's text size, as if it was a letter, and the view gets
 * the outcome.
 */
export function useInlineSize(width: number, height = width): ViewStyle {
  const { fontScale } = useWindowDimensions();
  const scale = Platform.OS === 'android' ? fontScale : 1;
  return { width: width / scale, height: height / scale };
}
