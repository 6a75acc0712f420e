/** What a line of code has, and a line of words hardly ever. */
const SIGNED = [
  /(?:[;{\\]|\)\s*:|=>|&&|\|\||\*\/|["'\]}\d],)\s*$/,
  /^\s*(?:\/\/|\/\*|#!|#\s*(?:include|define|if|endif|else|elif)|@\w+\b|<[!?/]?[a-z][^<>]*>|[)\]}]+[;,]*\s*$)/i,
  /^\s*(?:import|export|from|def|class|function|async|const|let|var|return|elif|try|except|package|using|fn|func|pub)\b.*[\w({:'"*]\s*$/,
  /^\s*[\w.$[\]'"]+(?:\s*:\s*\w+)?\s*(?:[-+*/|&:]|\?\?)?=\s*\S/,
  /^\s*[\w.$]+\(.*\)\s*$/,
  /^\s*["'][^"']*["']\s*:/,
  /\$[A-Za-z_{(]/,
  /^\s*(?:\$ )?(?:sudo|npm|npx|yarn|pnpm|git|cd|pip3?|apt|apt-get|brew|docker|curl|echo|mkdir) [\w.~/$"'-]/,
  // Names below each other, some of them further in.
  /^\s+(?:- )?[\w.$-]+:(?:\s|$)/,
];

/** Nobody writes these who doesn't write Markdown. */
const MARKDOWN = /^[ \t]*(?:```|~~~|- \[[ x]\] |\|.*\|[ \t]*$)|\$\$|(?<!\S)\*\*\S.*\S\*\*/m;
const COMMENT = /^\s*(?:#(?:\s|$)|\*|--)/;
const INDENTED = /^(?: {2,}|\t)\s*\S/;

/** Whether a text is code, whose lines and indents count. Comments tell nothing: they look like headings, or lists. */
export function looksLikeCode(text: string): boolean {
  const all = text.split('\n').filter((line) => line.trim());
  const lines = all.filter((line) => !COMMENT.test(line));
  if (all.length < 2 || lines.length === 0 || MARKDOWN.test(text)) return false;
  const signed = lines.filter((line) => SIGNED.some((sign) => sign.test(line))).length;
  return signed / lines.length >= (lines.some((line) => INDENTED.test(line)) ? 0.3 : 0.6);
}
