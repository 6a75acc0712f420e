import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconCopy from '@tabler/icons-react-native/IconCopy';
import { useEffect, useRef, useState } from 'react';

const COPIED_MS = 1600;

const COPY = { sf: 'doc.on.doc', fallback: IconCopy } as const;
const COPIED = { sf: 'checkmark', fallback: IconCheck } as const;

/** What a button that copies something shows and does. It says so for a moment. `copy` comes false when it failed. */
export function useCopying(label: string, copy: () => Promise<boolean>, copiedMs = COPIED_MS) {
  const [isCopied, setIsCopied] = useState(false);
  const revert = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(revert.current), []);

  const onPress = async () => {
    clearTimeout(revert.current);
    setIsCopied(true);
    revert.current = setTimeout(() => setIsCopied(false), copiedMs);
    if (await copy()) return;
    clearTimeout(revert.current);
    setIsCopied(false);
  };
  return { icon: isCopied ? COPIED : COPY, label: isCopied ? 'Copied' : label, onPress };
}
