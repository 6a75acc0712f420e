import { readFileSync } from 'node:fs';

import hljs from 'highlight.js/lib/core';
import typescript from 'highlight.js/lib/languages/typescript';
import Prism from 'prismjs';
import 'prismjs/components/prism-typescript';

import { codeRuns } from '../../src/prose/highlight';
import { timeOf } from './timing';

export const title = 'colouring 400 lines of TypeScript';

export function run() {
  const code = readFileSync('node_modules/convex/src/values/value.ts', 'utf8').split('\n').slice(0, 400).join('\n');
  if (!codeRuns(code, 'ts', false)) throw new Error('The sample is too long to be coloured.');
  hljs.registerLanguage('typescript', typescript);
  return {
    Korvu: timeOf(() => codeRuns(code, 'ts', false)),
    'highlight.js': timeOf(() => hljs.highlight(code, { language: 'typescript' })),
    prismjs: timeOf(() => Prism.tokenize(code, Prism.languages.typescript!)),
  };
}
