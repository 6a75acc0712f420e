import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconCopy from '@tabler/icons-react-native/IconCopy';
import { setStringAsync } from 'expo-clipboard';
import { useEffect, useRef, useState } from 'react';

import { IconButton } from '@/controls/icon-button';
import { showAlert } from '@/platform/alert';

const COPIED_MS = 1600;

const COPY = { sf: 'doc.on.doc', fallback: IconCopy } as const;
const COPIED = { sf: 'checkmark', fallback: IconCheck } as const;

export function CodeCopy({ code }: { code: string }) {
  /** Presses since the button last showed its own symbol; each one starts the time anew. */
  const [presses, setPresses] = useState(0);
  const isShown = useRef(false);

  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  useEffect(() => {
    if (presses === 0) return;
    const revert = setTimeout(() => setPresses(0), COPIED_MS);
    return () => clearTimeout(revert);
  }, [presses]);

  const copy = async () => {
    setPresses(presses + 1);
    try {
      await setStringAsync(code);
    } catch {
      if (!isShown.current) return;
      setPresses(0);
      showAlert('Couldn’t copy the code', 'Try again.');
    }
  };

  return presses > 0 ? (
    <IconButton icon={COPIED} label="Copied" size={16} onPress={copy} />
  ) : (
    <IconButton icon={COPY} label="Copy code" size={16} onPress={copy} />
  );
}
