import { createHighlighterCoreSync } from 'shiki/core';
import { createJavaScriptRegexEngine } from 'shiki/engine/javascript';
import c from 'shiki/langs/c.mjs';
import csharp from 'shiki/langs/csharp.mjs';
import css from 'shiki/langs/css.mjs';
import dart from 'shiki/langs/dart.mjs';
import docker from 'shiki/langs/docker.mjs';
import go from 'shiki/langs/go.mjs';
import html from 'shiki/langs/html.mjs';
import java from 'shiki/langs/java.mjs';
import json from 'shiki/langs/json.mjs';
import kotlin from 'shiki/langs/kotlin.mjs';
import python from 'shiki/langs/python.mjs';
import rust from 'shiki/langs/rust.mjs';
import scss from 'shiki/langs/scss.mjs';
import shellscript from 'shiki/langs/shellscript.mjs';
import sql from 'shiki/langs/sql.mjs';
import swift from 'shiki/langs/swift.mjs';
import toml from 'shiki/langs/toml.mjs';
import tsx from 'shiki/langs/tsx.mjs';
import typescript from 'shiki/langs/typescript.mjs';
import xml from 'shiki/langs/xml.mjs';
import yaml from 'shiki/langs/yaml.mjs';
import dark from 'shiki/themes/github-dark-default.mjs';
import light from 'shiki/themes/github-light-default.mjs';

import type { CodeToColour, Spans } from './highlight-jobs';

/** Grammars also go by the file extensions that fences name, such as "ts" and "py". */
const highlighter = createHighlighterCoreSync({
  engine: createJavaScriptRegexEngine({ forgiving: true }),
  themes: [dark, light],
  langs: [
    c,
    csharp,
    css,
    dart,
    docker,
    go,
    html,
    java,
    json,
    kotlin,
    python,
    rust,
    scss,
    shellscript,
    sql,
    swift,
    toml,
    tsx,
    typescript,
    xml,
    yaml,
  ],
  langAlias: { js: 'tsx', javascript: 'tsx', jsx: 'tsx', mjs: 'tsx', cjs: 'tsx' },
});

const themes = { dark: highlighter.getTheme(dark), light: highlighter.getTheme(light) };

/** The colours of a piece of code, or null for a language that has no grammar here. */
export function colourCode({ text, lang, scheme }: CodeToColour): Spans | null {
  if (!highlighter.getLoadedLanguages().includes(lang)) return null;
  const theme = themes[scheme];
  // A limit would leave the rest of a line as it is, also where loading the grammar took the time.
  const tokens = highlighter.codeToTokensBase(text, { lang, theme, tokenizeTimeLimit: 0 }).flat();
  return tokens.map(({ color }, index) => [tokens[index + 1]?.offset ?? text.length, color ?? theme.fg]);
}
