import type { ComponentProps } from 'react';

import { IconButton } from './icon-button';
import { useCopying } from './use-copying';

interface Props extends Pick<ComponentProps<typeof IconButton>, 'label' | 'size' | 'haptic'> {
  /** Comes false when it failed. */
  copy: () => Promise<boolean>;
}

/** A button that copies something, and says so for a moment. */
export function CopySymbol({ label, copy, ...button }: Props) {
  return <IconButton {...button} {...useCopying(label, copy)} />;
}
