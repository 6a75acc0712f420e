const TOKEN = /"[^"\\]*(?:\\.[^"\\]*)*"|[{}[\],:]|[^\s{}[\],:"]+/g;

/** Deeper levels are set in no further: the blanks alone would fill the memory. */
const DEEPEST = 100;

/**
 * JSON with a line for each value. The text itself is set in, as numbers and the order of keys may change when it is read
 * and written again. What isn't JSON stays as it came.
 */
export function indentJson(text: string): string {
  try {
    JSON.parse(text);
  } catch {
    return text;
  }
  const parts: string[] = [];
  let depth = 0;
  /** The bracket before, which stays on one line with its partner. */
  let opened = false;
  const newLine = () => parts.push(`\n${'  '.repeat(Math.min(depth, DEEPEST))}`);
  for (const [token] of text.matchAll(TOKEN)) {
    const closes = token === '}' || token === ']';
    if (closes) depth--;
    if (opened !== closes) newLine();
    opened = token === '{' || token === '[';
    if (opened) depth++;
    parts.push(token === ':' ? ': ' : token);
    if (token === ',') newLine();
  }
  return parts.join('');
}
