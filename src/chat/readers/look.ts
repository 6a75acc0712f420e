import { compact, flag, number, record, text } from '@/foundation/readers';

/** A picture that a reply made and put behind the app. */
export interface WallpaperImage {
  storageId: string;
  url: string;
}

/** The look that a reply gave the app. What it left alone is absent. */
export interface ThemeLook {
  background?: { kind: 'none' } | { kind: 'preset'; id: string } | ({ kind: 'image' } & WallpaperImage);
  accent?: string;
  customAccent?: { h: number; c: number };
  /** Null when the tint was taken away. */
  tint?: { hue: number; strength: number } | null;
  frost?: number;
  fullBlur?: boolean;
}

export function wallpaperImageOf(raw: unknown): WallpaperImage | undefined {
  const storageId = text(record(raw)?.storageId);
  const url = text(record(raw)?.url);
  return storageId && url ? { storageId, url } : undefined;
}

export function themeLookOf(raw: unknown): ThemeLook | undefined {
  const fields = record(raw) ?? {};
  const look: ThemeLook = compact({
    background: backgroundOf(fields.background),
    accent: text(fields.accent),
    customAccent: accentOf(fields.customAccent),
    tint: fields.tint === null ? null : tintOf(fields.tint),
    frost: number(fields.frost),
    fullBlur: flag(fields.fullBlur),
  });
  return Object.keys(look).length > 0 ? look : undefined;
}

function backgroundOf(raw: unknown): ThemeLook['background'] {
  const { kind, id } = record(raw) ?? {};
  if (kind === 'none') return { kind };
  if (kind === 'preset') return text(id) ? { kind, id: text(id)! } : undefined;
  const picture = kind === 'image' ? wallpaperImageOf(raw) : undefined;
  return picture && { kind: 'image', ...picture };
}

function accentOf(raw: unknown): ThemeLook['customAccent'] {
  const h = number(record(raw)?.h);
  const c = number(record(raw)?.c);
  return h === undefined || c === undefined ? undefined : { h, c };
}

function tintOf(raw: unknown): ThemeLook['tint'] {
  const hue = number(record(raw)?.hue);
  const strength = number(record(raw)?.strength);
  return hue === undefined || strength === undefined ? undefined : { hue, strength };
}
