/*
 * Shows the comments or the files over the summary and closes them in two steps: the child's
 * `onClose` first hides it, and the parent's runs once the slide is over. The `key` mounts a fresh
 * `Tab` for another tab, so it starts open.
 */
import { useEffect, useState } from 'react';

import { PullFiles } from '../changes/pull-files';
import type { PullDetail } from '../records/detail';
import type { PullConnection } from '../state/pull-connection';
import type { PullTarget } from '../state/pull-target';
import type { PullState } from '../state/use-pull';
import { Comments } from '../talk/comments';

export type PullTab = 'comments' | 'files';

interface Props {
  tab: PullTab;
  source: PullConnection;
  target: PullTarget;
  pull: PullState;
  detail: PullDetail;
  onClose: () => void;
}

/** How long a sheet takes to slide away. */
const SLIDE_MS = 450;

/** What lies over the summary. */
export const TabOver = (props: Props) => <Tab {...props} key={props.tab} />;

function Tab({ tab, source, target, pull, detail, onClose }: Props) {
  const [isOpen, setIsOpen] = useState(true);
  // Unmounting during the slide clears the timer, so the parent is not called late. A new
  // `onClose` meanwhile starts the 450 ms again.
  useEffect(() => {
    if (isOpen) return;
    const timer = setTimeout(onClose, SLIDE_MS);
    return () => clearTimeout(timer);
  }, [isOpen, onClose]);

  const shown = { visible: isOpen, detail, onClose: () => setIsOpen(false) };
  if (tab === 'comments') return <Comments {...shown} pull={pull} />;
  return <PullFiles {...shown} source={source} target={target} />;
}
