export type Scheme = 'light' | 'dark';

const light = {
  background: '#fbfbfb',
  sheet: '#fbfbfb',
  sheetCard: '#f2f2f2',
  surface: '#f2f2f2',
  foreground: '#0d0d0d',
  foregroundSoft: '#5d5d5d',
  foregroundMuted: '#8b8b8b',
  hairline: 'rgba(0, 0, 0, 0.06)',
  replyDivider: 'rgba(13, 13, 13, 0.15)',
  hover: 'rgba(0, 0, 0, 0.045)',
  border: 'rgba(0, 0, 0, 0.08)',
  input: '#dfdfdf',
  primary: '#0d0d0d',
  primaryPressed: '#333333',
  primaryForeground: '#ffffff',
  primaryGlass: 'rgba(13, 13, 13, 0.86)',
  secondary: '#e8e8e8',
  secondaryPressed: '#dedede',
  bubble: '#eeeeee',
  card: '#f2f2f2',
  danger: '#e7000b',
  dangerSoft: 'rgba(231, 0, 11, 0.08)',
  switchOn: '#0d0d0d',
  switchThumb: '#ffffff',
  glassTint: 'rgba(251, 251, 251, 0.72)',
  glassFill: '#f7f7f7',
  glassRim: 'rgba(0, 0, 0, 0.07)',
  glassPress: 'rgba(0, 0, 0, 0.1)',
  scrim: 'rgba(0, 0, 0, 0.25)',
  halo: 'rgba(255, 255, 255, 0.45)',
};

export type Palette = Readonly<typeof light>;

const dark: Palette = {
  background: '#000000',
  sheet: '#1c1c1c',
  sheetCard: '#303030',
  surface: '#1c1c1c',
  foreground: '#ffffff',
  foregroundSoft: '#afafaf',
  foregroundMuted: '#858585',
  hairline: 'rgba(255, 255, 255, 0.08)',
  replyDivider: 'rgba(255, 255, 255, 0.15)',
  hover: 'rgba(255, 255, 255, 0.08)',
  border: 'rgba(255, 255, 255, 0.1)',
  input: '#303030',
  primary: '#ffffff',
  primaryPressed: '#cfcfcf',
  primaryForeground: '#0d0d0d',
  primaryGlass: 'rgba(255, 255, 255, 0.86)',
  secondary: '#212121',
  secondaryPressed: '#303030',
  bubble: '#212121',
  card: '#1c1c1c',
  danger: '#ff6467',
  dangerSoft: 'rgba(255, 100, 103, 0.12)',
  switchOn: '#a8a8a8',
  switchThumb: '#ffffff',
  glassTint: 'rgba(0, 0, 0, 0.72)',
  glassFill: '#212121',
  glassRim: 'rgba(255, 255, 255, 0.12)',
  glassPress: 'rgba(255, 255, 255, 0.14)',
  scrim: 'rgba(0, 0, 0, 0.45)',
  halo: 'rgba(0, 0, 0, 0.45)',
};

/** The colours without an accent or a wallpaper. What must not follow the look reads them here. */
export const palettes: Readonly<Record<Scheme, Palette>> = { light, dark };

/** What changes over a wallpaper: text gains contrast, bubbles and cards let the picture through. */
export const picturedColors: Readonly<Record<Scheme, Partial<Palette>>> = {
  light: {
    foregroundSoft: '#202020',
    foregroundMuted: '#262626',
    bubble: 'rgba(255, 255, 255, 0.4)',
    card: 'rgba(255, 255, 255, 0.4)',
  },
  dark: {
    foregroundSoft: '#ebebeb',
    foregroundMuted: '#dddddd',
    bubble: 'rgba(255, 255, 255, 0.07)',
    card: 'rgba(255, 255, 255, 0.07)',
  },
};

/** Red, green and blue of a colour of six hexadecimal digits. */
function channelsOf(hex: string): number[] {
  const digits = hex.replace('#', '');
  return [0, 2, 4].map((at) => parseInt(digits.slice(at, at + 2), 16));
}

/** A colour of six hexadecimal digits, made see-through. */
export const withAlpha = (hex: string, alpha: number) => `rgba(${channelsOf(hex).join(', ')}, ${alpha})`;

/** Lays a colour over another one with so much of its strength. All have six hexadecimal digits. */
export function mixColors(color: string, ground: string, weight: number): string {
  const under = channelsOf(ground);
  const mixed = channelsOf(color).map((channel, index) => Math.round(channel * weight + under[index]! * (1 - weight)));
  return `#${mixed.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`;
}
