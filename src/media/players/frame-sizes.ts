import type { FrameShape } from '../embeds';

export type FrameSize = { ratio: number } | { shape: FrameShape };

/** Width by height. */
export const WIDESCREEN = 16 / 9;
const PORTRAIT = 9 / 16;

const STRIP_HEIGHT = 152;
export const PANEL_HEIGHT = 352;
export const MOST_WIDTH = 560;
const MOST_HEIGHT = 420;
export const FRAME_RADIUS = 12;

/** The shape of a frame, or nothing for those of a fixed height. */
function ratioOf(size: FrameSize): number | undefined {
  if ('ratio' in size) return size.ratio;
  return { wide: WIDESCREEN, tall: PORTRAIT, strip: undefined, panel: undefined }[size.shape];
}

export function frameMaxWidth(size: FrameSize): number {
  const ratio = ratioOf(size);
  return ratio === undefined ? MOST_WIDTH : Math.round(Math.min(MOST_WIDTH, MOST_HEIGHT * ratio));
}

/** How a frame takes its place in its column. */
export function frameStyle(size: FrameSize) {
  const ratio = ratioOf(size);
  if (ratio !== undefined) return { aspectRatio: ratio };
  return { height: 'shape' in size && size.shape === 'panel' ? PANEL_HEIGHT : STRIP_HEIGHT };
}

const SIDES = 16;

/** The box of a medium on the stage of the player over the whole screen, and whether it stands there as a card. */
export function stageBox(size: FrameSize, area: { width: number; height: number }) {
  const ratio = ratioOf(size);
  if (ratio === undefined) {
    const width = Math.max(0, Math.min(MOST_WIDTH, area.width - 2 * SIDES));
    return { width, height: Math.min(area.height, PANEL_HEIGHT), isCard: true };
  }
  const width = Math.min(area.width, area.height * ratio);
  return { width: Math.floor(width), height: Math.floor(width / ratio), isCard: false };
}
