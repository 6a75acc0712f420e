import { secureStore } from '@/platform/secure-store';

import { jsonEqual } from '../json-equal';
import { createBoolPref, createJsonPref } from '../prefs';
import { record } from '../readers';
import {
  accentPref,
  customAccentPref,
  DEFAULT_ACCENT,
  isAccent,
  readHueChroma,
  type Accent,
  type HueChroma,
} from './accent';
import { clampFrost, frostPref, fullBlurPref, lookKeyOf, wallpaperPref } from './wallpaper';

/** What goes with a wallpaper and comes back with it. */
interface Look {
  accent: Accent;
  customAccent: HueChroma | null;
  frost: number;
  /** Whether the whole picture is blurred. */
  full: boolean;
}

type Looks = Readonly<Record<string, Look>>;

function readLook(stored: unknown): Look | null {
  const { accent, customAccent, frost, full } = record(stored) ?? {};
  if (!isAccent(accent)) return null;
  return {
    accent,
    customAccent: readHueChroma(customAccent),
    frost: typeof frost === 'number' ? clampFrost(frost) : frostPref.get(),
    full: full === true,
  };
}

function readLooks(stored: unknown): Looks {
  const looks = Object.entries(record(stored) ?? {}).map(([key, look]) => [key, readLook(look)] as const);
  return Object.fromEntries(looks.filter((entry): entry is [string, Look] => entry[1] !== null));
}

/** By look key. */
const looksPref = createJsonPref<Looks>('wallpaper-looks', {}, readLooks);

const FRESH_KEY = 'wallpaper-looks-fresh';

/**
 * Looks are remembered from a clean start, once on each phone. This runs as the module loads, so that it can't undo
 * what is chosen later, and only when the phone says that it never ran: an unreadable store says nothing.
 */
function startFresh() {
  try {
    if (secureStore.get(FRESH_KEY) !== null) return;
  } catch {
    return;
  }
  accentPref.set(DEFAULT_ACCENT);
  customAccentPref.set(null);
  looksPref.set({});
  createBoolPref(FRESH_KEY, false).set(true);
}

startFresh();

/** The name under which the look in force is remembered. */
export const currentKey = () => lookKeyOf(wallpaperPref.get());

export const currentLook = (): Look => ({
  accent: accentPref.get(),
  customAccent: customAccentPref.get(),
  frost: frostPref.get(),
  full: fullBlurPref.get(),
});

export const lookFor = (key: string): Look | undefined => looksPref.get()[key];

export const rememberLook = (key = currentKey()) => looksPref.set({ ...looksPref.get(), [key]: currentLook() });

export function putOnLook({ accent, customAccent, frost, full }: Look) {
  if (!jsonEqual(customAccentPref.get(), customAccent)) customAccentPref.set(customAccent);
  accentPref.set(accent);
  frostPref.set(frost);
  fullBlurPref.set(full);
}

/** Moves a remembered look to another name of the same wallpaper. */
export function refileLook(from: string, to: string) {
  const { [from]: look, ...others } = looksPref.get();
  if (look) looksPref.set({ ...others, [to]: look });
}

/** Drops the looks of photos, except the ones named. Those of presets and of no wallpaper stay. */
export function forgetLooksExcept(keys: readonly string[]) {
  const looks = Object.entries(looksPref.get());
  const kept = looks.filter(([key]) => !/^(image|url):/.test(key) || keys.includes(key));
  if (kept.length < looks.length) looksPref.set(Object.fromEntries(kept));
}

export const forgetLooks = () => looksPref.set({});
