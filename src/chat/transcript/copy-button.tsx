import { CopySymbol } from '@/controls/copy-symbol';
import { copyWords } from '@/files/text-sharing';
import { succeed } from '@/foundation/haptics';

/** Copies a text, which is made when the button is pressed. */
export function CopyButton({ getText }: { getText: () => string }) {
  const copy = async () => {
    const isDone = await copyWords(getText());
    if (isDone) succeed();
    return isDone;
  };
  return <CopySymbol label="Copy" haptic={false} copy={copy} />;
}
