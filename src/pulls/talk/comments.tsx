/*
 * Shows the conversation of a pull request and, over it, a second one for the thread that was
 * opened. The chosen thread lingers for the length of the slide after closing, so that the sheet
 * doesn't go blank on its way out.
 */
import { useState } from 'react';

import { useLingeringValue } from '@/controls/use-lingering';

import type { PullDetail } from '../records/detail';
import type { ReviewThread } from '../records/review-thread';
import type { PullState } from '../state/use-pull';
import { Conversation } from './conversation';

interface Props {
  visible: boolean;
  pull: PullState;
  detail: PullDetail;
  onClose: () => void;
}

/** How long a sheet takes to slide away. */
const SLIDE_MS = 450;

/** The conversation of a pull request, and over it the thread that is being read. */
export function Comments({ visible, pull, detail, onClose }: Props) {
  const [opened, setOpened] = useState<ReviewThread | null>(null);
  const shown = useLingeringValue(opened, SLIDE_MS);
  // Looked up again by its id, so that the sheet shows the thread as last read. The object that
  // was chosen serves when the activity doesn't hold it.
  const entry = pull.activity?.entries.find((one) => one.kind === 'thread' && one.thread.id === shown?.id);
  const thread = entry?.kind === 'thread' ? entry.thread : shown;
  return (
    <Conversation visible={visible} pull={pull} detail={detail} open={setOpened} onClose={onClose}>
      {thread && (
        <Conversation
          key={thread.id}
          visible={opened !== null}
          pull={pull}
          detail={detail}
          thread={thread}
          onClose={() => {
            pull.leaveThread();
            setOpened(null);
          }}
        />
      )}
    </Conversation>
  );
}
