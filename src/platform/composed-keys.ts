/** Safari ends the composing of a word before it tells of the key that did it, which then has this code. */
export const COMPOSED = 229;

/** Whether the key is the writing system's: a word is composed with it, such as a Japanese one, or its composing ended. */
export const isComposed = ({ isComposing, keyCode }: Pick<KeyboardEvent, 'isComposing' | 'keyCode'>) =>
  isComposing || keyCode === COMPOSED;
