import { describe, expect, it, vi } from 'vitest';

import { secureStore } from '@/platform/secure-store';

import { accentOption, resolveAccent } from './accent';
import { BACKGROUND_PRESETS } from './wallpaper';

describe('resolveAccent', () => {
  it.each([
    ['dusk', 'grape'],
    ['lagoon', 'lagoon'],
    ['meadow', 'meadow'],
    ['ember', 'cherry'],
    ['mist', 'graphite'],
    ['aurora', 'grape'],
  ])('follows the picture %s to %s', (id, accent) => {
    const preset = BACKGROUND_PRESETS.find((each) => each.id === id)!;
    expect(resolveAccent('auto', preset.palette, null)).toBe(accent);
  });

  it.each([
    ['a chroma just high enough', { h: 250, c: 0.035 }, 'ocean'],
    ['a grey', { h: 250, c: 0.0349 }, 'graphite'],
    ['a hue between cherry and tangerine', { h: 41, c: 0.1 }, 'cherry'],
    ['a hue between flamingo and cherry', { h: 8.5, c: 0.1 }, 'cherry'],
    ['a full turn', { h: 360, c: 0.1 }, 'flamingo'],
    ['no colour of one’s own', null, 'ocean'],
  ])('takes %s', (_case, custom, accent) => {
    expect(resolveAccent('custom', null, custom)).toBe(accent);
  });

  it('leaves a chosen accent and an absent picture alone', () => {
    expect(resolveAccent('honey', { accent: { h: 25, c: 0.2 }, ground: { h: 25, c: 0.2 } }, null)).toBe('honey');
    expect(resolveAccent('auto', null, { h: 25, c: 0.2 })).toBe('graphite');
  });
});

it('reads only what it can use from this device', async () => {
  secureStore.set('accent', 'purple');
  secureStore.set('custom-accent', '{"h":"250","c":0.1}');
  secureStore.set('picture-palette', '{"accent":{"h":1,"c":0.1}}');
  vi.resetModules();
  const { accentPref, customAccentPref, palettePref } = await import('./accent');
  expect([accentPref.get(), customAccentPref.get(), palettePref.get()]).toEqual(['auto', null, null]);
  expect(accentOption('purple').value).toBe('auto');
});
