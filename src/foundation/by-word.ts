/** A table written as words that share a value, as a map from each word. */
export const byWord = <Value>(rows: readonly (readonly [words: string, value: Value])[]): ReadonlyMap<string, Value> =>
  new Map(rows.flatMap(([words, value]) => words.split(/\s+/).map((word) => [word, value] as const)));
