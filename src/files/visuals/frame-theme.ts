import { chartHues } from '@/charts/chart-colors';
import { palettes, type Scheme } from '@/foundation/theme/palettes';

import type { ThemeCommand } from './protocol';

/** What a page in a frame is coloured like: the app, or light whatever the app is. */
export type Look = 'app' | 'light';

export interface FrameTheme {
  dark: boolean;
  /** CSS custom properties, in the order in which pages list them. */
  tokens: Readonly<Record<string, string>>;
}

const SANS = '-apple-system, system-ui, "SF Pro Text", Roboto, "Segoe UI", sans-serif';
const MONO = 'ui-monospace, SFMono-Regular, Menlo, Monaco, "Roboto Mono", monospace';

const OWN = {
  light: {
    soft: 12,
    surface2: 'rgb(0 0 0 / 0.08)',
    ring: 'rgb(0 0 0 / 0.18)',
    success: '#16a34a',
    warning: '#d97706',
    danger: '#dc2626',
    shadow: '0 0 2px rgb(0 0 0 / 0.05), 0 1px 2px rgb(0 0 0 / 0.04), 0 2px 6px -2px rgb(0 0 0 / 0.06)',
    raised: '0 0 2px rgb(0 0 0 / 0.06), 0 4px 16px -4px rgb(0 0 0 / 0.12), 0 12px 32px -12px rgb(0 0 0 / 0.12)',
  },
  dark: {
    soft: 18,
    surface2: 'rgb(255 255 255 / 0.1)',
    ring: 'rgb(255 255 255 / 0.24)',
    success: '#4ade80',
    warning: '#fbbf24',
    danger: '#f87171',
    shadow: '0 0 2px rgb(0 0 0 / 0.5), 0 1px 2px rgb(0 0 0 / 0.35), 0 2px 6px -2px rgb(0 0 0 / 0.5)',
    raised: '0 0 2px rgb(0 0 0 / 0.6), 0 4px 16px -4px rgb(0 0 0 / 0.5), 0 12px 32px -12px rgb(0 0 0 / 0.6)',
  },
} satisfies Record<Scheme, object>;

function themeOf(scheme: Scheme): FrameTheme {
  const palette = palettes[scheme];
  const own = OWN[scheme];
  return {
    dark: scheme === 'dark',
    tokens: {
      '--korvu-bg': palette.surface,
      '--korvu-canvas': palette.background,
      '--korvu-surface': palette.hover,
      '--korvu-fg': palette.foreground,
      '--korvu-fg-soft': palette.foregroundSoft,
      '--korvu-muted': palette.foregroundMuted,
      '--korvu-border': palette.hairline,
      '--korvu-accent': palette.primary,
      '--korvu-accent-fg': palette.primaryForeground,
      '--korvu-accent-soft': `color-mix(in srgb, ${palette.primary} ${own.soft}%, transparent)`,
      '--korvu-radius': '12px',
      '--korvu-font-sans': SANS,
      '--korvu-font-mono': MONO,
      '--korvu-surface-2': own.surface2,
      '--korvu-ring': own.ring,
      '--korvu-success': own.success,
      '--korvu-warning': own.warning,
      '--korvu-danger': own.danger,
      '--korvu-shadow': own.shadow,
      '--korvu-shadow-raised': own.raised,
      ...Object.fromEntries(chartHues(scheme).series.map((color, slot) => [`--series-${slot + 1}`, color])),
    },
  };
}

const THEMES: Readonly<Record<Scheme, FrameTheme>> = { light: themeOf('light'), dark: themeOf('dark') };

export const frameTheme = (scheme: Scheme, look: Look = 'app') => THEMES[look === 'light' ? 'light' : scheme];

/** A page whose theme isn't the app's would be hard to read on the app's ground. */
export const needsGround = (scheme: Scheme, look: Look) => frameTheme(scheme, look).dark !== (scheme === 'dark');

export const themeCommand = (scheme: Scheme, look: Look): ThemeCommand => ({
  type: 'theme',
  ...frameTheme(scheme, look),
  ground: needsGround(scheme, look),
});
