/*
 * Picks the symbol and color of a file in a list from its path alone. The description gives kind
 * and glyph: the glyph decides the symbol, while the color comes from the whole name, the kind or
 * the extension, in that order.
 */
import { byWord } from '../by-word';
import type { Scheme } from '../theme/palettes';

import { describeFile } from './describe-file';
import { extensionOf, nameOf } from './paths';
import type { FileGlyph } from './table';

/** Vermilion alone is the brighter of its pair in the light scheme. */
const COLORS = {
  gray: { light: '#84848a', dark: '#adadb1' },
  red: { light: '#d52c36', dark: '#ff6762' },
  vermilion: { light: '#ff8c5b', dark: '#d5512f' },
  orange: { light: '#d47628', dark: '#ffa359' },
  yellow: { light: '#d5a910', dark: '#ffd452' },
  green: { light: '#199f43', dark: '#5ecc71' },
  teal: { light: '#17a5af', dark: '#64d1db' },
  cyan: { light: '#1ca1c7', dark: '#68cdf2' },
  blue: { light: '#1a85d4', dark: '#69b1ff' },
  indigo: { light: '#693acf', dark: '#9d6afb' },
  purple: { light: '#a631be', dark: '#d568ea' },
  pink: { light: '#d32a61', dark: '#ff678d' },
} satisfies Record<string, Record<Scheme, string>>;

type ColorName = keyof typeof COLORS;

/**
 * Keys are in lower case, as the lookup lowers the name first. Only whole names match:
 * "Dockerfile" is blue, "dockerfile.dev" is not.
 */
const NAME_COLORS = byWord<ColorName>([
  ['package.json', 'red'],
  ['.gitignore .gitattributes', 'vermilion'],
  ['dockerfile', 'blue'],
  ['bun.lock', 'gray'],
]);

const EXTENSION_COLORS = byWord<ColorName>([
  ['ts mts cts py c h cpp hpp cs', 'blue'],
  ['tsx jsx go', 'cyan'],
  ['js mjs cjs', 'yellow'],
  ['md mdx sh bash zsh vue', 'green'],
  ['css tf wasm', 'indigo'],
  ['html htm json jsonc rs svg swift zig zip', 'orange'],
  ['rb yml yaml svelte', 'red'],
  ['scss sass graphql gql', 'pink'],
  ['csv tsv', 'teal'],
  ['sql prisma astro', 'purple'],
]);

/**
 * Glyphs without an entry, such as those of sound or archives, get the plain "doc".
 */
const SYMBOLS: Partial<Record<FileGlyph, 'photo' | 'tablecells' | 'doc.text'>> = {
  image: 'photo',
  sheet: 'tablecells',
  text: 'doc.text',
  document: 'doc.text',
  code: 'doc.text',
};

/** How a file stands in a list of files. */
export function lookOf({ path }: { kind: 'file'; path: string }, scheme: Scheme) {
  const name = nameOf(path);
  const { kind, glyph } = describeFile({ name, type: '' });
  // The order matters: "package.json" is red although "json" is orange, and "logo.png" is pink by
  // its kind. "logo.svg" has a kind of its own and so reaches the extensions.
  const color =
    NAME_COLORS.get(name.toLowerCase()) ??
    (kind === 'image' ? 'pink' : (EXTENSION_COLORS.get(extensionOf(name)) ?? 'gray'));
  return { symbol: SYMBOLS[glyph] ?? 'doc', color: COLORS[color][scheme] } as const;
}
