const TOKEN = /"[^"\\]*(?:\\.[^"\\]*)*"|[{}[\],:]|[^\s{}[\],:"]+/g;

/** In characters. Deeply nested values would grow to many times their size. */
const LONGEST = 1_000_000;

/**
 * JSON with a line for each value. The text itself is set in, as numbers and the order of keys may change when it is read
 * and written again. What isn't JSON stays as it came, and so does what would get too long.
 */
export function indentJson(text: string): string {
  try {
    JSON.parse(text);
  } catch {
    return text;
  }
  const parts: string[] = [];
  let length = 0;
  let depth = 0;
  /** The last token was an opening bracket. It stays on one line with its partner when there is nothing between them. */
  let opened = false;
  const write = (part: string) => {
    parts.push(part);
    length += part.length;
  };
  for (const [token] of text.matchAll(TOKEN)) {
    const closes = token === '}' || token === ']';
    if (closes) depth--;
    if (opened !== closes) write(`\n${'  '.repeat(depth)}`);
    opened = token === '{' || token === '[';
    if (opened) depth++;
    write(token === ':' ? ': ' : token);
    if (token === ',') write(`\n${'  '.repeat(depth)}`);
    if (length > LONGEST) return text;
  }
  return parts.join('');
}
