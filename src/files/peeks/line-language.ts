const TAG = /^\s*<\/?[a-z!]/i;
const STYLE_RULE = /^\s*[.#@:*[a-z][^=()<>;]*\{\s*$/i;
const STYLE_DECLARATION = /^\s*-{0,2}[a-z][a-z-]*\s*:\s*[^;{}]+;\s*$/i;

/** A page holds markup, styles and scripts. Each of its lines is coloured as what it looks like. */
export function lineLanguage(line: string, language: string | undefined): string | undefined {
  if (language !== 'html') return language;
  if (TAG.test(line)) return 'html';
  return STYLE_RULE.test(line) || STYLE_DECLARATION.test(line) ? 'css' : 'javascript';
}
