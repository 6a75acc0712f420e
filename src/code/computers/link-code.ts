/** What a computer shows while it waits to be linked: consonants only, so that no code spells a word. */
const LETTERS = 'BCDFGHJKLMNPQRSTVWXZ';

export const LINK_CODE_LENGTH = 8;
const GROUP = 4;
const ONLY_CODE = new RegExp(`^[${LETTERS}-]*$`, 'i');

/** The letters of a code in what was typed or pasted, also in the wide letters of some keyboards. */
export const cleanLinkCode = (typed: string): string =>
  [...typed.normalize('NFKC').toUpperCase()]
    .filter((letter) => LETTERS.includes(letter))
    .slice(0, LINK_CODE_LENGTH)
    .join('');

/** As the computer shows it. */
export const formatLinkCode = (code: string): string =>
  code.length > GROUP ? `${code.slice(0, GROUP)}-${code.slice(GROUP)}` : code;

/**
 * What the field shows after `before` became `typed`. Writing into it moves the caret to the end in browsers, so a letter
 * that is being corrected further ahead leaves the text as it is until the code is whole again.
 */
export function linkCodeInField(before: string, typed: string): string {
  const code = cleanLinkCode(typed);
  const isAhead = !typed.startsWith(before) && !before.startsWith(typed) && typed.at(-1) === before.at(-1);
  const isOpen = !isCompleteLinkCode(code) || code === cleanLinkCode(before);
  return isAhead && isOpen && ONLY_CODE.test(typed) ? typed : formatLinkCode(code);
}

export const isCompleteLinkCode = (code: string): boolean => code.length === LINK_CODE_LENGTH;
