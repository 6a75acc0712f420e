/** How much a model thinks before it answers. Models name their own levels; these words have an order. */
const RANKS = new Map([
  ['none', 0],
  ['minimal', 1],
  ['low', 2],
  ['medium', 3],
  ['on', 3],
  ['high', 4],
  ['xhigh', 5],
  ['max', 6],
  ['ultra', 7],
]);

const NAMES = new Map([
  ['none', 'Off'],
  ['xhigh', 'Extra high'],
]);

export const EVERY_LEVEL: readonly string[] = ['none', 'low', 'medium', 'high'];
/** The levels of a model that doesn't think. */
export const NO_THINKING: readonly string[] = ['none'];

export const isLevelWord = (word: unknown): word is string =>
  typeof word === 'string' && /^[a-z][a-z0-9-]{0,23}$/.test(word);

export const levelRank = (word: string) => RANKS.get(word) ?? 8;

export const levelName = (word: string) => NAMES.get(word) ?? word.charAt(0).toUpperCase() + word.slice(1);

/** The wanted level, or the nearest one that the model offers. Who wants some thinking gets some where there is any. */
export function levelFor({ thinkingLevels }: { thinkingLevels: readonly string[] }, wanted: string): string {
  if (thinkingLevels.includes(wanted)) return wanted;
  const thinking = thinkingLevels.filter((level) => level !== 'none');
  const [first = 'none', ...others] = wanted === 'none' || thinking.length === 0 ? thinkingLevels : thinking;
  const away = (level: string) => Math.abs(levelRank(level) - levelRank(wanted));
  return others.reduce((nearest, level) => (away(level) < away(nearest) ? level : nearest), first);
}
