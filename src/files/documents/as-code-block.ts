/** A text as a block of code in Markdown, whatever it holds. */
export function asCodeBlock(code: string, language = ''): string {
  const longest = Math.max(2, ...Array.from(code.matchAll(/`+/g), ([run]) => run.length));
  const fence = '`'.repeat(longest + 1);
  return `${fence}${language}\n${code.replace(/[\r\n]+$/, '')}\n${fence}`;
}
