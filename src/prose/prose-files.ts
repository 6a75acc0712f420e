import { createContext } from 'react';

import type { LocalFile } from './file-mentions';

/** A file on the user's computer that the prose names, with the short name that it shows. */
export interface ProseFile extends LocalFile {
  label: string;
}

/** Which files the prose here may show as chips, and what they do. */
export interface ProseFiles {
  /** The file that a link target or the text of a code span stands for. */
  find(target: string): ProseFile | undefined;
  /** Takes the targets of a drawn text that `find` did not know; the provider may look them up. */
  check(targets: readonly string[]): void;
  open(file: LocalFile): void;
  hold?(file: LocalFile): void;
}

export const ProseFilesContext = createContext<ProseFiles | null>(null);
