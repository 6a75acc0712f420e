const DIGIT = /\p{Nd}/u;

/** The digits of all scripts as 0 to 9. Each script has its ten in a row, up to the end of a line of 16 signs or from its start. */
export const latinDigits = (text: string): string =>
  text.replace(/(?![0-9])\p{Nd}/gu, (digit) => {
    const code = digit.codePointAt(0)!;
    return String((code % 16) - (DIGIT.test(String.fromCodePoint(code | 15)) ? 6 : 0));
  });

/** The digits of a code that was typed or pasted, however they are grouped. */
export const digitsIn = (text: string, most: number): string => latinDigits(text).replace(/[^0-9]/g, '').slice(0, most);
