export const lowerFirst = (words: string) => words.charAt(0).toLowerCase() + words.slice(1);

/** "One", "One and two", "One, two, and three". */
export function sentenceOf(parts: readonly string[]): string {
  const words = parts.map((part, index) => (index > 0 ? lowerFirst(part) : part));
  if (words.length < 3) return words.join(' and ');
  return `${words.slice(0, -1).join(', ')}, and ${words.at(-1)}`;
}
