import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconShare2 from '@tabler/icons-react-native/IconShare2';

import type { SheetAction } from '@/controls/sheet/native-sheet';
import { useCopying } from '@/controls/use-copying';
import { succeed } from '@/foundation/haptics';

import { copyWords } from '../text-sharing';
import { shareDocument } from './share-document';

interface Options {
  title: string;
  /** Gives the text as it is at the press. */
  getText: () => string;
  /** The person is typing. */
  editing: boolean;
  onDone: () => void;
}

/** The buttons in a document's header. */
export function useDocumentActions({ title, getText, editing, onDone }: Options): SheetAction[] {
  const copying = useCopying('Copy', async () => {
    const isCopied = await copyWords(getText());
    if (isCopied) succeed();
    return isCopied;
  });
  if (editing) return [{ key: 'done', label: 'Done', sf: 'checkmark', fallback: IconCheck, prominent: true, onPress: onDone }];
  return [
    { key: 'copy', label: copying.label, ...copying.icon, onPress: () => void copying.onPress() },
    {
      key: 'share',
      label: 'Share',
      sf: 'square.and.arrow.up',
      fallback: IconShare2,
      onPress: () => void shareDocument(title, getText()),
    },
  ];
}
