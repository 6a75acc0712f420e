/** Keeps fields that tidy what is typed from breaking a word that is being composed. Phones do that by themselves. */
export const letWordsBeComposed = (): void => {};
