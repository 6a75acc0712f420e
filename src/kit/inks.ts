/*
 * Turns the inks that screens name into colour strings in two steps: a name is first tagged
 * without any theme, then resolved against a palette, so a shade follows the theme it is drawn in.
 */
import { withAlpha, type Palette } from '@/foundation/theme/palettes';

type Level = 'primary' | 'secondary' | 'tertiary' | 'quaternary' | 'quinary';

/** A colour, or a shade of the theme's foreground. */
type Ink = { type: 'color'; color: string } | { type: 'hierarchical'; hierarchical: Level };

/** How screens name an ink. */
export type InkName = string | { type: 'hierarchical'; style: Level };

export const inkNamed = (name: InkName): Ink =>
  typeof name === 'string' ? { type: 'color', color: name } : { type: 'hierarchical', hierarchical: name.style };

/**
 * Undefined comes back as it is, so callers can still fall back with ??.
 */
export const colorOf = (color: string | undefined) => (color === 'clear' ? 'transparent' : color);

function hierarchicalInk(level: Level, { foreground, foregroundMuted }: Palette) {
  if (level === 'secondary') return foregroundMuted;
  if (level === 'tertiary') return withAlpha(foreground, 0.32);
  // The two faintest levels look the same; primary falls through to the full foreground.
  if (level === 'quaternary' || level === 'quinary') return withAlpha(foreground, 0.18);
  return foreground;
}

export function inkOf(ink: Ink | undefined, colors: Palette): string | undefined {
  if (!ink) return undefined;
  return ink.type === 'color' ? colorOf(ink.color) : hierarchicalInk(ink.hierarchical, colors);
}
