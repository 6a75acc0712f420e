import { useRef } from 'react';

import type { PickedFile, Rejection } from '@/attachments/draft-attachment';
import type { Notice } from '@/attachments/notice';
import { showAlert } from '@/platform/alert';
import { localFile } from '@/platform/local-file';
import { randomId } from '@/platform/random-id';

import { askLongPastePref } from './composer-prefs';
import type { Draft } from './draft';
import { findInsertion, withoutInsertion, type Insertion } from './insertions';

/** Longer pieces may be better off as a file. */
export const LONG_PASTE = 300;

interface Options {
  draft: Draft;
  /** Gives the files that were not taken. */
  addFiles: (files: PickedFile[]) => readonly Rejection[];
  say: (notice: Notice) => void;
  /** The chat takes no files, and no words of it may be written to one. */
  locked: boolean;
}

/** Takes the field's changes, and asks about a long piece that was put into it at once. */
export function useLongPaste({ draft, addFiles, say, locked }: Options) {
  const isAsking = useRef(false);

  function attach(insertion: Insertion) {
    let file: PickedFile;
    try {
      file = writePastedFile(insertion.text);
    } catch (error) {
      console.warn("Couldn't write a paste to a file.", error);
      say({ message: 'Couldn’t attach that as a file. It’s still in your message as text.' });
      return;
    }
    // The words stay in the message until the file has taken them over.
    if (addFiles([file]).length > 0) return;
    const without = withoutInsertion(draft.get().text, insertion);
    if (without) draft.replace(without.text, without.caret);
  }

  return (next: string) => {
    const { text } = draft.get();
    const { selection } = draft;
    draft.change(next);
    if (locked || next.length <= LONG_PASTE || isAsking.current || !askLongPastePref.get()) return;
    const insertion = findInsertion(text, next, selection);
    if (!insertion || insertion.text.length <= LONG_PASTE) return;

    isAsking.current = true;
    const settle = (act?: () => void) => () => {
      isAsking.current = false;
      act?.();
    };
    showAlert(
      'Long paste',
      `${insertion.text.length.toLocaleString()} characters. Paste as text, or attach as a .md file.`,
      [
        { text: 'Attach as file', onPress: settle(() => attach(insertion)) },
        { text: 'Paste as text', isPreferred: true, onPress: settle() },
        { text: 'Always paste as text', onPress: settle(() => askLongPastePref.set(false)) },
      ],
      { cancelable: true, onDismiss: settle() },
    );
  };
}

function writePastedFile(text: string): PickedFile {
  const type = 'text/markdown';
  const uri = localFile.write(`pasted-text-${randomId()}.md`, text, type);
  return { uri, name: 'pasted-text.md', size: new TextEncoder().encode(text).length, type };
}
