import { readFileSync } from 'node:fs';

import hljs from 'highlight.js/lib/core';
import typescript from 'highlight.js/lib/languages/typescript';
import Prism from 'prismjs';
import 'prismjs/components/prism-typescript';

import { codeRuns } from '../../src/prose/highlight';
import { timeOf } from './timing';

const code = readFileSync('node_modules/convex/src/values/value.ts', 'utf8').split('\n').slice(0, 400).join('\n');
if (!codeRuns(code, 'ts')) throw new Error('The sample is too long to be highlighted.');
hljs.registerLanguage('typescript', typescript);

export const cases = {
  'highlighting 400 lines of TypeScript': () => ({
    Korvu: timeOf(() => codeRuns(code, 'ts', false)),
    'highlight.js': timeOf(() => hljs.highlight(code, { language: 'typescript' })),
    prismjs: timeOf(() => Prism.tokenize(code, Prism.languages.typescript!)),
  }),
};
