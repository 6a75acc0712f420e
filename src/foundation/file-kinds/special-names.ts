/*
 * Recognizes files by their whole base name, for names whose extension is missing or says too
 * little. Patterns are tried first, then the exact names, and anything else gives undefined. The
 * entries have the same shape as those found by extension.
 */
import { byWord } from '../by-word';

import { entryOf, type FileEntry } from './table';

const NAMES = byWord([
  ['dockerfile containerfile', 'dockerfile'],
  ['makefile gnumakefile', 'makefile'],
  ['justfile', 'just'],
  ['gemfile rakefile vagrantfile podfile', 'ruby'],
  ['jenkinsfile', 'groovy'],
  ['cmakelists.txt', 'cmake'],
  ['codeowners', 'codeowners'],
  [
    `procfile license licence readme changelog authors notice copying
    .gitignore .gitattributes .dockerignore`,
    'text',
  ],
  ['.npmrc .editorconfig', 'ini'],
  ['.prettierrc .eslintrc .babelrc', 'json'],
  ['.bashrc .zshrc .profile', 'bash'],
]);

const LABELS = new Map([
  ['dockerfile', 'Dockerfile'],
  ['makefile', 'Makefile'],
  ['just', 'Justfile'],
  ['ruby', 'Ruby'],
  ['groovy', 'Groovy'],
  ['cmake', 'CMake'],
  ['codeowners', 'Code owners'],
  ['ini', 'Config'],
  ['json', 'JSON'],
  ['bash', 'Shell'],
  ['dotenv', 'ENV'],
]);

/**
 * Only "text" has no row in LABELS, so "license" gets the label "Text".
 */
const code = (language: string): FileEntry => ({
  kind: 'code',
  glyph: 'code',
  language,
  label: LABELS.get(language) ?? 'Text',
});

/** Files known by their whole name, without folders and in lower case. */
export function specialEntryOf(baseName: string): FileEntry | undefined {
  if (baseName === '.env' || baseName.startsWith('.env.')) return code('dotenv');
  if (baseName.startsWith('dockerfile.')) return code('dockerfile');
  // The last extension of "logs.tar.gz" is just "gz", so the double ending is sent to the "tgz"
  // entry.
  if (baseName.endsWith('.tar.gz')) return entryOf('tgz');
  const language = NAMES.get(baseName);
  return language === undefined ? undefined : code(language);
}
