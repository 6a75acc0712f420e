import type { FileProblemCode } from './limits';

/** Why a file can't be previewed. */
export const PROBLEM_WORDS: Readonly<Record<FileProblemCode, string>> = {
  'too-large': 'This file is too large to preview.',
  encrypted: 'This file is password-protected.',
  damaged: 'This file couldn’t be read. It may be damaged.',
  unsupported: 'This file can’t be previewed.',
  empty: 'This file is empty.',
};
