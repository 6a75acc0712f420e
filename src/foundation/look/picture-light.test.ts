/*
 * Follows a picture's light from pixels to the stored record. `hashOf` paints small pictures in
 * code and encodes them with the browser encoder; the tests then check the decoding against the
 * `blurhash` package, the palette and luminance against `culori`, and `studyPicture` with a mocked
 * `blurPicture`. The light record and the key under way live in the module and outlast a test, so
 * the studies use different keys from test to test.
 */
import { act, renderHook } from '@testing-library/react';
import { decode as decodeBlurhash } from 'blurhash';
import { converter, wcagLuminance } from 'culori';
import { Dimensions } from 'react-native';
import { beforeEach, describe, expect, it, vi } from 'vitest';

import { secureStore } from '@/platform/secure-store';

import type { BlurredSource } from './blur-picture';
import { linearAt, parseBlurhash } from './blurhash';
import { encodeBlurhash } from './encode-blurhash';
import { decode, encode, luminanceOf, type LinearColor } from './linear-color';
import { readPalette, studyPicture, usePictureLight } from './picture-light';
import { paletteOfSamples } from './picture-palette';

/**
 * `vi.mock` is moved above the imports, so the mock its factory uses has to be hoisted as well.
 */
const blurPicture = vi.hoisted(() => vi.fn<(source: string) => Promise<BlurredSource>>());
vi.mock('./blur-picture', () => ({ blurPicture }));

/**
 * The digits of a channel start at 1, 3 and 5, after the #: '#336699' gives 0x33, 0x66 and 0x99,
 * each then turned into linear light.
 */
const linear = (hex: string): LinearColor => {
  const channel = (at: number) => decode(parseInt(hex.slice(at, at + 2), 16) / 255);
  return [channel(1), channel(3), channel(5)];
};

const WIDTH = 32;
const HEIGHT = 24;

/** A picture by its colour at each point, as its BlurHash. */
function hashOf(colorAt: (x: number, y: number) => string): string {
  const pixels = Array.from({ length: WIDTH * HEIGHT }, (_, index) => {
    const hex = colorAt((index % WIDTH) / WIDTH, Math.floor(index / WIDTH) / HEIGHT);
    // `ImageData` wants four bytes for a pixel, so an opaque alpha is added.
    return [1, 3, 5].map((at) => parseInt(hex.slice(at, at + 2), 16)).concat(255);
  });
  // Six waves across and four down are what `studyPicture` asks for as well.
  return encodeBlurhash(new ImageData(Uint8ClampedArray.from(pixels.flat()), WIDTH, HEIGHT), 6, 4);
}

/**
 * Four areas of different colour, so that waves in both directions matter. Its hash has 4 + 2 * 24
 * = 52 characters.
 */
const COLORFUL = hashOf((x, y) => (y < 0.4 ? (x < 0.5 ? '#e0452a' : '#f0c040') : x < 0.7 ? '#203080' : '#e8f0ff'));

// First, as a study that another test has begun would write over the record.
it('drops a record of an older version', async () => {
  const record = {
    v: 2,
    key: 'a',
    dark: 0.1,
    bright: 0.9,
    low: 0.1,
    high: 0.9,
    palette: { accent: { h: 1, c: 0.1 }, ground: { h: 1, c: 0 } },
  };
  // The first case proves that the record is readable as it stands; the others change one field
  // each, so that field must be what gets it dropped.
  for (const [stored, found] of [
    [record, record.palette],
    [{ ...record, v: 1 }, null],
    [{ ...record, dark: '0' }, null],
  ]) {
    secureStore.set('wallpaper-light', JSON.stringify(stored));
    // The reset makes the next import build a new module over the text just stored. The
    // `readPalette` imported at the top belongs to the earlier instance.
    vi.resetModules();
    expect((await import('./picture-light')).readPalette('a')).toEqual(found);
  }
});

describe('a BlurHash', () => {
  it('decodes as the format’s own decoder has it', () => {
    const blurred = parseBlurhash(COLORFUL)!;
    const theirs = decodeBlurhash(COLORFUL, WIDTH, HEIGHT);
    const ours = Array.from({ length: WIDTH * HEIGHT }, (_, index) =>
      linearAt(blurred, (index % WIDTH) / WIDTH, Math.floor(index / WIDTH) / HEIGHT).map(
        (channel) => encode(channel) * 255,
      ),
    ).flat();
    // Their pixels have four channels and ours three: our index 5, the blue of the second pixel,
    // is their index 1 * 4 + 2 = 6.
    const furthest = Math.max(
      ...ours.map((channel, at) => Math.abs(channel - theirs[Math.floor(at / 3) * 4 + (at % 3)]!)),
    );
    // Our channels aren't rounded to whole bytes, so a difference of one step is allowed.
    expect(furthest).toBeLessThanOrEqual(1);
  });

  it.each([
    ['dark above', '#000000', '#ffffff'],
    ['dark below', '#ffffff', '#000000'],
  ])('made in a browser keeps a picture %s', (_case, above, below) => {
    const blurred = parseBlurhash(hashOf((_x, y) => (y < 0.5 ? above : below)))!;
    // With a precision of 0 the value may be off by almost 0.5, enough to tell black from white. A
    // hard edge doesn't survive the few waves more exactly.
    expect(linearAt(blurred, 0.5, 0.1)[0]).toBeCloseTo(decode(parseInt(above.slice(1, 3), 16) / 255), 0);
    expect(linearAt(blurred, 0.5, 0.9)[0]).toBeCloseTo(decode(parseInt(below.slice(1, 3), 16) / 255), 0);
  });

  // The first two are shorter than the six characters a hash needs. The last two have 51 and 53
  // where the size digit calls for 52.
  it.each(['', 'LEHV6', COLORFUL.slice(0, -1), `${COLORFUL}A`])('is not %j', (text) => {
    expect(parseBlurhash(text)).toBeNull();
  });
});

describe('paletteOfSamples', () => {
  it.each(['#c92f33', '#33854a', '#0f74c5', '#f0c040', '#808080'])('measures %s as its colour space does', (hex) => {
    // A grey has no hue in `culori`, hence the default.
    const { h = 0, c } = converter('oklch')(hex);
    const { accent, ground } = paletteOfSamples([linear(hex)])!;
    expect(accent).toEqual(ground);
    expect(ground.c).toBeCloseTo(c, 3);
    // The palette rounds hues to whole degrees, which alone can move one by 0.5. The hue of a near
    // grey means nothing and isn't compared.
    if (c > 0.01) expect(Math.abs(ground.h - h)).toBeLessThan(0.6);
    expect(luminanceOf(linear(hex))).toBeCloseTo(wcagLuminance(hex), 3);
  });

  it('takes the hues that weigh most for the accent, and the mean for the ground', () => {
    // The two blues outweigh the red and set the accent. In the mean the red pulls against them,
    // which leaves the ground much duller.
    const { accent, ground } = paletteOfSamples(['#0f74c5', '#2b87d9', '#c92f33'].map(linear))!;
    expect(accent.h).toBeGreaterThan(245);
    expect(accent.h).toBeLessThan(255);
    expect(ground.c).toBeLessThan(accent.c / 2);
  });

  it('finds nothing in nothing', () => expect(paletteOfSamples([])).toBeNull());
});

describe('studyPicture', () => {
  const answer = (blurhash: string | null): BlurredSource => ({ width: WIDTH, height: HEIGHT, blurhash });

  beforeEach(() => {
    // This clears the call count too, which the first test relies on.
    blurPicture.mockReset();
  });

  it('stores the light once and finds it by its key', async () => {
    blurPicture.mockResolvedValue(answer(hashOf(() => '#336699')));
    const { result, rerender } = renderHook(({ key }) => usePictureLight(key), { initialProps: { key: 'blue' } });
    expect(result.current).toBeNull();
    expect(await act(() => studyPicture('blue', 'blue.jpg'))).toBe(true);

    // The hash keeps a flat colour only roughly.
    const luminance = wcagLuminance('#336699');
    expect(result.current).toMatchObject({ v: 2, key: 'blue' });
    expect(result.current?.dark).toBeCloseTo(luminance, 1);
    expect(result.current?.bright).toBeCloseTo(luminance, 1);
    expect(result.current?.low).toBeCloseTo(0x33 / 255, 1);
    expect(result.current?.high).toBeCloseTo(0x99 / 255, 1);
    // A precision of -1 allows a difference of up to 5 degrees.
    expect(readPalette('blue')?.accent.h).toBeCloseTo(250, -1);
    expect(readPalette('red')).toBeNull();
    rerender({ key: 'red' });
    // The record of 'blue' is still stored; the hook hides it because the key differs.
    expect(result.current).toBeNull();

    expect(await studyPicture('blue', 'blue.jpg')).toBe(false);
    expect(blurPicture).toHaveBeenCalledTimes(1);
  });

  it('looks only at what the window shows of a wide picture', async () => {
    vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 844, scale: 3, fontScale: 1 });
    // The middle half is white. The wide picture shows 0.462 / 2.164 = 0.21 of its width, from
    // about 0.39 to 0.61, which is all inside the white. The tall one is shown whole, with its
    // black sides.
    const blurhash = hashOf((x) => (Math.abs(x - 0.5) < 0.25 ? '#ffffff' : '#000000'));
    const darkOf = async (key: string, width: number, height: number) => {
      blurPicture.mockResolvedValue({ width, height, blurhash });
      await studyPicture(key, key);
      return renderHook(() => usePictureLight(key)).result.current?.dark;
    };
    expect(await darkOf('tall', 390, 844)).toBeLessThan(0.1);
    expect(await darkOf('wide', 844, 390)).toBeGreaterThan(0.4);
  });

  it('keeps only the picture asked for last', async () => {
    const answers: Record<string, (picture: BlurredSource) => void> = {};
    // The promises stay open until the test answers them, so 'b' can finish before 'a'.
    blurPicture.mockImplementation((source) => new Promise((resolve) => (answers[source] = resolve)));
    const first = studyPicture('a', 'a.jpg');
    const second = studyPicture('b', 'b.jpg');
    // The same key is already under way, so this returns without a second request.
    expect(await studyPicture('b', 'b.jpg')).toBe(false);
    answers['b.jpg']?.(answer(COLORFUL));
    expect(await second).toBe(true);
    // By now no study is under way, so the late answer matches no key and is not stored.
    answers['a.jpg']?.(answer(COLORFUL));
    expect(await first).toBe(false);
    expect(readPalette('b')).not.toBeNull();
  });

  it('stores nothing for a picture that can’t be read, and tries it again', async () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    blurPicture.mockRejectedValueOnce(new Error('offline'));
    expect(await studyPicture('c', 'c.jpg')).toBe(false);
    expect(warn).toHaveBeenCalledWith("Couldn't read the background picture's light.", expect.any(Error));
    // A picture without a BlurHash ends the study quietly, without an error. As after the
    // rejection, the key is released, so the next call tries again.
    blurPicture.mockResolvedValueOnce(answer(null));
    expect(await studyPicture('c', 'c.jpg')).toBe(false);
    blurPicture.mockResolvedValueOnce(answer(COLORFUL));
    expect(await studyPicture('c', 'c.jpg')).toBe(true);
    warn.mockRestore();
  });
});
