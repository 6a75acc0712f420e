import { CopySymbol } from '@/controls/copy-symbol';
import { useIsThere } from '@/foundation/is-there';
import { tellFailure } from '@/foundation/tell-failure';
import { writeClipboard } from '@/platform/clipboard';

export function CodeCopy({ code }: { code: string }) {
  const isShown = useIsThere();

  const copy = async () => {
    const isCopied = await writeClipboard(code);
    if (!isCopied && isShown.current) tellFailure('Couldn’t copy the code', 'Try again.');
    return isCopied;
  };
  return <CopySymbol label="Copy code" size={16} copy={copy} />;
}
