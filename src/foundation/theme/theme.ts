import { createContext, useContext, useSyncExternalStore } from 'react';
import { StyleSheet, type TextStyle } from 'react-native';

import { colorScheme } from '@/platform/color-scheme';

import {
  accentOption,
  accentPref,
  customAccentPref,
  palettePref,
  resolveAccent,
  type ResolvedAccent,
} from '../look/accent';
import { wallpaperPref } from '../look/wallpaper';
import { palettes, picturedColors, withAlpha, type Palette, type Scheme } from './palettes';
import { followScheme } from './scheme';

interface Theme {
  colors: Palette;
  scheme: Scheme;
  isDark: boolean;
  /** Whether a wallpaper is shown. */
  pictured: boolean;
}

function colorsOf(scheme: Scheme, accent: ResolvedAccent, pictured: boolean): Palette {
  const ink = accentOption(accent).ink?.[scheme];
  if (!ink && !pictured) return palettes[scheme];
  return {
    ...palettes[scheme],
    ...(pictured && picturedColors[scheme]),
    ...(ink && {
      primary: ink.primary,
      primaryPressed: ink.pressed,
      primaryForeground: ink.foreground,
      primaryGlass: withAlpha(ink.primary, 0.86),
    }),
  };
}

/**
 * Nearly every component reads the theme each time it draws, so each theme is made once and lives as long as the app.
 * There are at most 36, and whatever is made from one can be kept by its identity.
 */
const themes = {
  light: { plain: new Map<ResolvedAccent, Theme>(), pictured: new Map<ResolvedAccent, Theme>() },
  dark: { plain: new Map<ResolvedAccent, Theme>(), pictured: new Map<ResolvedAccent, Theme>() },
};

function themeOf(scheme: Scheme, accent: ResolvedAccent, pictured: boolean): Theme {
  const known = themes[scheme][pictured ? 'pictured' : 'plain'];
  let theme = known.get(accent);
  if (!theme) {
    theme = { colors: colorsOf(scheme, accent, pictured), scheme, isDark: scheme === 'dark', pictured };
    known.set(accent, theme);
  }
  return theme;
}

/** What a theme is made from. Whoever follows the theme follows these through one listener on each. */
const sources = [
  followScheme,
  ...[accentPref, palettePref, customAccentPref, wallpaperPref].map(({ subscribe }) => subscribe),
];
const followers = new Set<() => void>();
let stopWatching: (() => void)[] = [];
/** Known for as long as somebody watches. */
let current: Theme | null = null;

function themeChanged() {
  current = null;
  for (const follower of followers) follower();
}

function followTheme(follower: () => void) {
  if (followers.size === 0) stopWatching = sources.map((watch) => watch(themeChanged));
  followers.add(follower);
  return () => {
    followers.delete(follower);
    if (followers.size > 0) return;
    for (const stop of stopWatching) stop();
    current = null;
  };
}

function currentTheme(): Theme {
  if (current) return current;
  const accent = resolveAccent(accentPref.get(), palettePref.get(), customAccentPref.get());
  const theme = themeOf(colorScheme.get(), accent, wallpaperPref.get() !== null);
  if (followers.size > 0) current = theme;
  return theme;
}

/**
 * True within everything that has a background of its own, such as a menu, and doesn't show the wallpaper. The inks for a
 * wallpaper would make muted words look like all others there.
 */
export const SolidGroundContext = createContext(false);

/** By a theme with a wallpaper, the same one without. */
const plainThemes = new Map<Theme, Theme>();

function plainThemeOf(theme: Theme): Theme {
  const known = plainThemes.get(theme);
  if (known) return known;
  const { foregroundSoft, foregroundMuted, bubble, card } = palettes[theme.scheme];
  const plain = { ...theme, colors: { ...theme.colors, foregroundSoft, foregroundMuted, bubble, card }, pictured: false };
  plainThemes.set(theme, plain);
  return plain;
}

export function useTheme(): Theme {
  const theme = useSyncExternalStore(followTheme, currentTheme, currentTheme);
  return useContext(SolidGroundContext) && theme.pictured ? plainThemeOf(theme) : theme;
}

export const useColors = (): Palette => useTheme().colors;

/**
 * Declares a component's styles once, beside it, and gives the hook that reads them. `make` runs once for each theme
 * that is met.
 */
export function createThemedStyles<Styles extends StyleSheet.NamedStyles<Styles>>(
  make: (colors: Palette, options: { pictured: boolean }) => Styles & StyleSheet.NamedStyles<unknown>,
): () => Styles {
  const made = new Map<Theme, Styles>();

  return function useThemedStyles() {
    const theme = useTheme();
    let styles = made.get(theme);
    if (!styles) {
      styles = StyleSheet.create(make(theme.colors, { pictured: theme.pictured }));
      made.set(theme, styles);
    }
    return styles;
  };
}

/** The tint of a glass surface; without one the glass keeps its own. */
export const glassTintOf = ({ colors, isDark, pictured }: Theme): string | undefined =>
  isDark || pictured ? undefined : colors.glassTint;

/** A soft glow behind text that stands over a picture. */
export const textHalo = ({ halo }: Palette) =>
  ({
    textShadowColor: halo,
    textShadowRadius: 2,
    textShadowOffset: { width: 0, height: 0 },
  }) satisfies TextStyle;

const halos = new Map<Palette, ReturnType<typeof textHalo>>();

/** The halo while a wallpaper is shown, otherwise nothing. */
export function useTextHalo() {
  const { colors, pictured } = useTheme();
  if (!pictured) return undefined;
  const halo = halos.get(colors) ?? textHalo(colors);
  halos.set(colors, halo);
  return halo;
}
