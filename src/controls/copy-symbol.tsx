import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconCopy from '@tabler/icons-react-native/IconCopy';
import { useEffect, useRef, useState, type ComponentProps } from 'react';

import { IconButton } from './icon-button';

const COPIED_MS = 1600;

const COPY = { sf: 'doc.on.doc', fallback: IconCopy } as const;
const COPIED = { sf: 'checkmark', fallback: IconCheck } as const;

interface Props extends Pick<ComponentProps<typeof IconButton>, 'label' | 'size' | 'haptic'> {
  /** Comes false when it failed. */
  copy: () => Promise<boolean>;
}

/** A button that copies something, and says so for a moment. */
export function CopySymbol({ label, copy, ...button }: Props) {
  const [isCopied, setIsCopied] = useState(false);
  const revert = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(revert.current), []);

  const onPress = async () => {
    clearTimeout(revert.current);
    setIsCopied(true);
    revert.current = setTimeout(() => setIsCopied(false), COPIED_MS);
    if (await copy()) return;
    clearTimeout(revert.current);
    setIsCopied(false);
  };

  return <IconButton {...button} icon={isCopied ? COPIED : COPY} label={isCopied ? 'Copied' : label} onPress={onPress} />;
}
