/** What a computer shows while it waits to be linked: consonants only, so that no code spells a word. */
const LETTERS = 'BCDFGHJKLMNPQRSTVWXZ';

export const LINK_CODE_LENGTH = 8;
const GROUP = 4;

/** The letters of a code in what was typed or pasted. */
export const cleanLinkCode = (typed: string): string =>
  [...typed.toUpperCase()]
    .filter((letter) => LETTERS.includes(letter))
    .slice(0, LINK_CODE_LENGTH)
    .join('');

/** As the computer shows it. */
export const formatLinkCode = (code: string): string =>
  code.length > GROUP ? `${code.slice(0, GROUP)}-${code.slice(GROUP)}` : code;

export const isCompleteLinkCode = (code: string): boolean => code.length === LINK_CODE_LENGTH;
