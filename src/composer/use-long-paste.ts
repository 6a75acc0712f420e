import { useRef, useState } from 'react';

import type { PickedFile, Rejection } from '@/attachments/draft-attachment';
import type { Notice } from '@/attachments/notice';
import { formatNumber } from '@/foundation/format-number';
import { localFile } from '@/platform/local-file';
import { randomId } from '@/platform/random-id';

import { askLongPastePref } from './composer-prefs';
import type { Draft } from './draft';
import { withoutInsertion, type Insertion } from './insertions';
import { createLongPastes } from './long-pastes';

interface Options {
  draft: Draft;
  /** Gives the files that were not taken. */
  addFiles: (files: PickedFile[]) => readonly Rejection[];
  say: (notice: Notice) => void;
  withdraw: (notice: Notice) => void;
  /** The chat takes no files, and no words of it may be written to one. */
  locked: boolean;
}

/** Takes the field's changes, and offers to attach a long piece that was pasted. The person can go on typing meanwhile. */
export function useLongPaste({ draft, addFiles, say, withdraw, locked }: Options) {
  const [findLongPaste] = useState(createLongPastes);
  const offered = useRef<{ notice: Notice; text: string }>(null);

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

  return (next: string, mayBePasted: boolean) => {
    const { text } = draft.get();
    const { selection } = draft;
    draft.change(next);
    if (offered.current && !next.includes(offered.current.text)) {
      withdraw(offered.current.notice);
      offered.current = null;
    }
    const insertion = locked ? null : findLongPaste(text, next, selection);
    if (!insertion || !mayBePasted || !askLongPastePref.get()) return;
    const notice: Notice = {
      message: `Long paste: ${formatNumber(insertion.text.length, {})} characters. Paste as text, or attach as a .md file.`,
      tone: 'offer',
      choices: [
        { label: 'Attach as file', onPress: () => attach(insertion) },
        { label: 'Always paste as text', onPress: () => askLongPastePref.set(false) },
      ],
    };
    offered.current = { notice, text: insertion.text };
    say(notice);
  };
}

function writePastedFile(text: string): PickedFile {
  const type = 'text/markdown';
  const uri = localFile.write(`pasted-text-${randomId()}.md`, text, type);
  return { uri, name: 'pasted-text.md', size: new TextEncoder().encode(text).length, type };
}
