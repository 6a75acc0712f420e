import { setStringAsync } from 'expo-clipboard';
import { useEffect, useRef } from 'react';

import { CopySymbol } from '@/controls/copy-symbol';
import { showAlert } from '@/platform/alert';

export function CodeCopy({ code }: { code: string }) {
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  const copy = async () => {
    try {
      await setStringAsync(code);
      return true;
    } catch {
      if (isShown.current) showAlert('Couldn’t copy the code', 'Try again.');
      return false;
    }
  };
  return <CopySymbol label="Copy code" size={16} copy={copy} />;
}
