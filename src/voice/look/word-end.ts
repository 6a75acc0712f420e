/** Thai, Lao, Myanmar, Khmer, kana, Han and full-width forms: scripts without blanks between their words. */
const UNSPACED =
  /[\u0E00-\u0EFF\u1000-\u109F\u1780-\u17FF\u3000-\u312F\u31F0-\u31FF\u3400-\u4DBF\u4E00-\u9FFF\uF900-\uFAFF\uFF00-\uFFEF\u{20000}-\u{3FFFF}]/u;
/** Belongs to the character before it: accents, joiners and closing marks. */
const JOINS_BEFORE = /[\p{M}\u200D\u0E30\u0E32\u0E33\u0E45\u0EB0\u0EB2\u0EB3、。〉》」』】〕〗〙〛！），．：；？］｝～”’…!?,.:;)]/u;
/** Belongs to the character behind it: opening marks, vowels written first and signs that stack a letter below. */
const JOINS_BEHIND = /[\u0E40-\u0E44\u0EC0-\u0EC4\u1039\u17D2〈《「『【〔〖〘〚（［｛]/u;

/** Whether a new word of a script without blanks begins between two characters that follow each other. */
export const partsWords = (before: string, behind: string) =>
  UNSPACED.test(before) && !JOINS_BEHIND.test(before) && !JOINS_BEFORE.test(behind);
