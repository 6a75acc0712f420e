/*
 * Checks how scheme, accent and wallpaper combine into one theme, and that themes, style sets and
 * halos keep their identity when a look returns. The looks are global state: `wear` sets all three
 * parts at once, and mounted hooks hear of it through their subscriptions. `toBe` stands where the
 * same object must come back, `toEqual` where only the colours count.
 */
import { act, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { colorScheme } from '@/platform/color-scheme';

import { accentPref, type Accent } from '../look/accent';
import { forgetAccountLook } from '../look/account-look';
import { wallpaperPref } from '../look/wallpaper';
import { palettes, withAlpha } from './palettes';
import { schemeChanged } from './scheme';
import { createThemedStyles, glassTintOf, SolidGroundContext, useTextHalo, useTheme } from './theme';

const DUSK = { background: { kind: 'preset', id: 'dusk' } } as const;

/**
 * Whatever a call leaves out goes back to light, graphite and no wallpaper, so looks don't add up
 * from one call to the next.
 */
function wear(look: { scheme?: 'light' | 'dark'; accent?: Accent; pictured?: boolean }) {
  act(() => {
    colorScheme.force(look.scheme ?? 'light');
    // Followed themes are cached until a source reports a change. Without this call, a mounted
    // hook could keep the old scheme.
    schemeChanged();
    accentPref.set(look.accent ?? 'graphite');
    wallpaperPref.set(look.pictured ? DUSK : null);
  });
}

/**
 * Mounts a new hook for each reading, so it tells the theme of this moment and doesn't follow
 * later looks.
 */
const themeNow = () => renderHook(() => useTheme()).result.current;

beforeEach(() => {
  act(forgetAccountLook);
  wear({});
});

describe('useTheme', () => {
  it('gives the base palette itself without an accent or a wallpaper', () => {
    // The same object, not a copy: without ink and wallpaper, `colorsOf` returns the palette as it
    // is.
    expect(themeNow().colors).toBe(palettes.light);
    wear({ scheme: 'dark', accent: 'auto' });
    expect(themeNow()).toMatchObject({ scheme: 'dark', isDark: true, pictured: false });
    expect(themeNow().colors).toBe(palettes.dark);
  });

  it('gives a coloured accent the primary colours and nothing else', () => {
    wear({ scheme: 'dark', accent: 'cherry' });
    expect(themeNow().colors).toEqual({
      ...palettes.dark,
      primary: '#ff9189',
      primaryPressed: '#ffa199',
      primaryForeground: '#340f0e',
      primaryGlass: 'rgba(255, 145, 137, 0.86)',
    });
  });

  it('keeps its muted ink muted on a ground of its own', () => {
    // Over the wallpaper the muted ink would be #262626. On solid ground the base palette's
    // #8b8b8b comes back, while the cherry primary colours stay.
    wear({ pictured: true, accent: 'cherry' });
    const wrapper = ({ children }: { children: ReactNode }) => <SolidGroundContext value={true}>{children}</SolidGroundContext>;
    const { result, rerender } = renderHook(() => useTheme(), { wrapper });
    const onMenu = result.current;
    rerender();
    // The plain variant is kept by its pictured theme. A new object for each drawing would also
    // make `createThemedStyles` build its styles anew.
    expect(result.current).toBe(onMenu);
    wear({ accent: 'cherry' });
    // Equal but not identical, as the variant is made apart from the theme that never had a
    // wallpaper.
    expect(onMenu.colors).toEqual(themeNow().colors);
  });

  it('softens text, bubbles and cards over a wallpaper', () => {
    wear({ pictured: true });
    expect(themeNow().colors).toEqual({
      ...palettes.light,
      foregroundSoft: '#202020',
      foregroundMuted: '#262626',
      bubble: 'rgba(255, 255, 255, 0.4)',
      card: 'rgba(255, 255, 255, 0.4)',
    });
  });

  it('draws its callers again with the same theme when a look comes back', () => {
    const { result } = renderHook(() => useTheme());
    const before = result.current;
    wear({ scheme: 'dark', accent: 'ocean', pictured: true });
    expect(result.current.colors.primary).toBe('#7abdff');
    wear({});
    // Themes are kept by scheme, accent and wallpaper, so the first look finds its old object
    // again.
    expect(result.current).toBe(before);
  });
});

describe('createThemedStyles', () => {
  it('makes each style set once', () => {
    const make = vi.fn((colors: { card: string }) => ({ box: { backgroundColor: colors.card } }));
    const useStyles = createThemedStyles(make);
    const one = renderHook(() => useStyles());
    const other = renderHook(() => useStyles());
    const light = one.result.current;
    expect(other.result.current).toBe(light);

    wear({ scheme: 'dark' });
    expect(one.result.current.box).toEqual({ backgroundColor: '#1c1c1c' });
    wear({});
    expect(one.result.current).toBe(light);
    // Once for light and once for dark, although two hooks read the styles and light was worn
    // twice.
    expect(make).toHaveBeenCalledTimes(2);
  });
});

it('tints glass only in the light look without a wallpaper', () => {
  expect(glassTintOf(themeNow())).toBe('rgba(251, 251, 251, 0.72)');
  wear({ pictured: true });
  expect(glassTintOf(themeNow())).toBeUndefined();
  // This also takes the wallpaper off, so the dark scheme alone leaves the tint out.
  wear({ scheme: 'dark' });
  expect(glassTintOf(themeNow())).toBeUndefined();
});

it('gives text a halo only over a wallpaper, always the same one', () => {
  const halo = () => renderHook(() => useTextHalo()).result.current;
  expect(halo()).toBeUndefined();
  wear({ pictured: true });
  expect(halo()).toMatchObject({ textShadowColor: palettes.light.halo, textShadowRadius: 2 });
  // Each call mounts a hook of its own; the halo is the same because it is kept by palette.
  expect(halo()).toBe(halo());
});

// With or without the "#", the pairs c9, 2f and 33 are read as 201, 47 and 51.
it.each(['#c92f33', 'c92f33'])('makes %s see-through', (hex) => {
  expect(withAlpha(hex, 0.86)).toBe('rgba(201, 47, 51, 0.86)');
});
