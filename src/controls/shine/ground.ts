import { createContext } from 'react';

import type { Palette } from '@/foundation/theme/palettes';

/** What lies under content that shimmers: a colour of the palette that hides what is behind it, or "hover". */
export type Ground = keyof Palette;

export const ShimmerGroundContext = createContext<Ground>('background');

const CHANNELS = /^rgba?\(\s*(\d+)[\s,]+(\d+)[\s,]+(\d+)(?:[\s,/]+([\d.]+))?\s*\)$/;

/** The colour of a ground in six hexadecimal digits. "hover" is seen through, so it is laid over the surface first. */
export function groundColor(colors: Palette, ground: Ground): string {
  if (ground !== 'hover') return colors[ground];
  const [, red, green, blue, alpha = '1'] = CHANNELS.exec(colors.hover) ?? [];
  if (red === undefined) return colors.surface;
  const mixed = [red, green, blue].map((channel, index) => {
    const under = parseInt(colors.surface.slice(1 + 2 * index, 3 + 2 * index), 16);
    return Math.round(under + (Number(channel) - under) * Number(alpha));
  });
  return `#${mixed.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`;
}
