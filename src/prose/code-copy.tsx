import { useEffect, useRef } from 'react';

import { CopySymbol } from '@/controls/copy-symbol';
import { tellFailure } from '@/foundation/tell-failure';
import { writeClipboard } from '@/platform/clipboard';

export function CodeCopy({ code }: { code: string }) {
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  const copy = async () => {
    const isCopied = await writeClipboard(code);
    if (!isCopied && isShown.current) tellFailure('Couldn’t copy the code', 'Try again.');
    return isCopied;
  };
  return <CopySymbol label="Copy code" size={16} copy={copy} />;
}
