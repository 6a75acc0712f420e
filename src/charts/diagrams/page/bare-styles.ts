/** Ends the names of all functions with which a style can load something. */
const LOADING = ['url', 'src', 'image', 'set'];

/** A letter as styles may write it, with escapes too. */
function letter(sign: string): string {
  const codes = [sign, sign.toUpperCase()].map((each) => each.charCodeAt(0).toString(16));
  return `(?:\\\\?${sign}|\\\\0{0,4}(?:${codes.join('|')})(?:\\r\\n|\\s)?)`;
}

const names = LOADING.map((name) => [...name].map(letter).join(''));
/** An address that begins with "#" names a part of the drawing itself. */
const ADDRESS = new RegExp(`(${names.join('|')})\\((?!\\s*["']?#)`, 'gi');

export const mayFetch = (text: string) => text.search(ADDRESS) >= 0;

/** An unseen sign takes the functions that load something their names. As words of a label they read as before. */
export const bareStyles = (text: string) => text.replace(ADDRESS, '$1\u2060(');
