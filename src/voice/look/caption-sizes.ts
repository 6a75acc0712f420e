/**
 * `band` is half the width of the sharp middle, `soft` the way from there to where all is blurred. In points.
 */
export const CAPTION = {
  large: { height: 40, font: 22, band: 40, soft: 64, blur: 3.5 },
  small: { height: 22, font: 13, band: 26, soft: 40, blur: 2 },
} as const;

export type CaptionSize = keyof typeof CAPTION;

export const CAPTION_HEIGHT = CAPTION.large.height;

export interface CaptionProps {
  width: number;
  running: boolean;
  size?: CaptionSize;
  /** Told when a caption begins to show and when it is gone. */
  onShowing?: (isShowing: boolean) => void;
}
