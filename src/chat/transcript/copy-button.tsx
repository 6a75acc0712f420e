import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconCopy from '@tabler/icons-react-native/IconCopy';
import { useEffect, useRef, useState } from 'react';

import { IconButton } from '@/controls/icon-button';
import { copyWords } from '@/files/text-sharing';
import { succeed } from '@/foundation/haptics';

const COPIED_MS = 1600;

const COPY = { sf: 'doc.on.doc', fallback: IconCopy } as const;
const COPIED = { sf: 'checkmark', fallback: IconCheck } as const;

/** Copies a text, which is made when the button is pressed. */
export function CopyButton({ getText }: { getText: () => string }) {
  const [isCopied, setIsCopied] = useState(false);
  const revert = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(revert.current), []);

  const copy = async () => {
    clearTimeout(revert.current);
    setIsCopied(true);
    revert.current = setTimeout(() => setIsCopied(false), COPIED_MS);
    if (await copyWords(getText())) {
      succeed();
    } else {
      clearTimeout(revert.current);
      setIsCopied(false);
    }
  };

  return <IconButton icon={isCopied ? COPIED : COPY} label={isCopied ? 'Copied' : 'Copy'} haptic={false} onPress={copy} />;
}
