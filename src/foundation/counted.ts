/** A number with its noun, as in "1 page" and "3 pages". */
export const counted = (count: number, noun: string, nouns = `${noun}s`) => `${count} ${count === 1 ? noun : nouns}`;
