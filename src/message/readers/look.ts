/*
 * Reads the look and the wallpaper picture that a reply describes, field by field, from untyped
 * data. A part that can't be read is left out without spoiling the others, and a look with no
 * readable part becomes undefined. Pictures go through the same reader whether they come alone or
 * as a background.
 */
import type { ThemeLook } from '@/foundation/look/account-look';
import { compact, flag, number, record, text } from '@/foundation/readers';

/** A picture that a reply made and put behind the app. */
interface WallpaperImage {
  storageId: string;
  url: string;
}

/** The look that a reply gave the app. What it left alone is absent. */
interface ReplyLook extends ThemeLook {
  /** Null when the tint was taken away. */
  tint?: { hue: number; strength: number } | null;
}

export function wallpaperImageOf(raw: unknown): WallpaperImage | undefined {
  const storageId = text(record(raw)?.storageId);
  const url = text(record(raw)?.url);
  return storageId && url ? { storageId, url } : undefined;
}

export function themeLookOf(raw: unknown): ReplyLook | undefined {
  const fields = record(raw) ?? {};
  // A null tint has to be told apart before tintOf, which would turn it into undefined and so lose
  // the difference between taken away and left alone.
  const look: ReplyLook = compact({
    background: backgroundOf(fields.background),
    accent: text(fields.accent),
    customAccent: accentOf(fields.customAccent),
    tint: fields.tint === null ? null : tintOf(fields.tint),
    frost: number(fields.frost),
    fullBlur: flag(fields.fullBlur),
  });
  // Counting keys works only because compact leaves out the undefined ones. A look of just a null
  // tint still counts.
  return Object.keys(look).length > 0 ? look : undefined;
}

/**
 * Only the kinds handled here give a background; a preset without an id, or an image without both
 * its fields, gives undefined.
 */
function backgroundOf(raw: unknown): ThemeLook['background'] {
  const { kind, id } = record(raw) ?? {};
  if (kind === 'none') return { kind };
  if (kind === 'preset') {
    const preset = text(id);
    return preset ? { kind, id: preset } : undefined;
  }
  const picture = kind === 'image' ? wallpaperImageOf(raw) : undefined;
  return picture && { kind: 'image', ...picture };
}

function accentOf(raw: unknown): ThemeLook['customAccent'] {
  const h = number(record(raw)?.h);
  const c = number(record(raw)?.c);
  // Both numbers are needed, and the test against undefined lets a 0 through.
  return h === undefined || c === undefined ? undefined : { h, c };
}

function tintOf(raw: unknown): ReplyLook['tint'] {
  const hue = number(record(raw)?.hue);
  const strength = number(record(raw)?.strength);
  return hue === undefined || strength === undefined ? undefined : { hue, strength };
}
