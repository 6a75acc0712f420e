import { useState, type ReactNode } from 'react';

import { Reveal } from './reveal';

interface CollapsibleProps {
  open: boolean;
  /** How far the content may be drawn beyond the sides. */
  bleed?: number;
  closeMs?: number;
  children?: ReactNode;
}

/** Content that unfolds and folds away. While it is closed there is none. */
export function Collapsible({ open, ...reveal }: CollapsibleProps) {
  const [box, setBox] = useState<'none' | 'instant' | 'unfolding'>(open ? 'instant' : 'none');
  if (open && box === 'none') setBox('unfolding');
  if (box === 'none') return null;
  return <Reveal {...reveal} open={open} instant={box === 'instant'} onClosed={() => setBox('none')} />;
}

/** Content that unfolds once, when it has been laid out, and stays. */
export const Unfold = (props: Pick<CollapsibleProps, 'bleed' | 'children'>) => <Reveal {...props} open instant={false} />;
