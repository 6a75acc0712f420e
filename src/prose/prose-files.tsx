import { createContext, useState, type ReactNode } from 'react';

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

/** One object that always answers from the files taken last. */
function steadyFiles() {
  let latest: ProseFiles | null = null;
  const files: ProseFiles = {
    find: (target) => latest?.find(target),
    check: (targets) => latest?.check(targets),
    open: (file) => latest?.open(file),
    get hold() {
      return latest?.hold;
    },
  };
  return {
    files,
    take(next: ProseFiles | null) {
      latest = next;
    },
  };
}

/**
 * Gives files to a text that grows, null as long as it names none. Its files are new with every step, and a new value of
 * the context would draw the whole reply again for each.
 */
export function GrowingProseFiles({ files, children }: { files: ProseFiles | null; children: ReactNode }) {
  const [steady] = useState(steadyFiles);
  steady.take(files);
  return <ProseFilesContext value={files && steady.files}>{children}</ProseFilesContext>;
}
