/** The beginning of a path, as it may stand in brackets, quotes or code. */
const PATH_START = /^["'“‘(`]*(?:file:|[a-z]:[/\\]|\/)/i;

/**
 * Leaves out a path at the end of a growing text until it is whole: each of its folders would show as a chip of its own
 * for a moment.
 */
export function withoutOpenPath(text: string): string {
  const lastWord = Math.max(text.lastIndexOf(' '), text.lastIndexOf('\n')) + 1;
  return PATH_START.test(text.slice(lastWord)) ? text.slice(0, lastWord) : text;
}
