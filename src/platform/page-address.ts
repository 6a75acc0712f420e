const PAGE = 'data:text/html;charset=utf-8,';

/** The address of a page that the app has made itself. */
export const pageAddress = (html: string) => PAGE + encodeURIComponent(wellFormed(html));

/** Half a character, as a cut text may end with, has no place in an address. */
const wellFormed = (text: string) =>
  text.replace(/[\ud800-\udbff](?![\udc00-\udfff])|(?<![\ud800-\udbff])[\udc00-\udfff]/g, '\ufffd');

/** The text of a page that its address holds; null when the page is elsewhere. */
export function pageIn(uri: string): string | null {
  const found = /^data:text\/html[^,]{0,200}?(;base64)?,/i.exec(uri);
  if (!found) return null;
  try {
    const data = decodeURIComponent(uri.slice(found[0].length));
    return found[1] ? new TextDecoder().decode(Uint8Array.from(atob(data), (char) => char.charCodeAt(0))) : data;
  } catch {
    return null;
  }
}
