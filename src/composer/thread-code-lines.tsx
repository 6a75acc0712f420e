import { useMemo } from 'react';

import type { Notice } from '@/attachments/notice';
import { useCodeNotices, useDismissCodeNotice } from '@/code/sessions/code-notices';
import { clearCodeTarget, pickCodeTarget, useCodeTarget } from '@/code/sessions/code-target';
import { leadNotice } from '@/code/sessions/lead-notice';
import { sessionLabel } from '@/code/sessions/session-label';

import { CodeSessionLines } from './code-session-lines';

interface Props {
  threadId: string | null;
  say: (notice: Notice) => void;
  onTarget: (height: number) => void;
}

/** The code sessions of a thread, of which the next message may go to one. */
export function ThreadCodeLines({ threadId, say, onTarget }: Props) {
  const target = useCodeTarget(threadId);
  const notices = useCodeNotices(threadId);
  const hide = useDismissCodeNotice(threadId);
  const notice = useMemo(() => leadNotice(notices, target?.taskId), [notices, target?.taskId]);
  return (
    <CodeSessionLines
      notice={notice}
      target={target}
      onPick={(session) => {
        if (threadId !== null) pickCodeTarget(threadId, session.id, sessionLabel(session));
      }}
      onDismiss={(session) =>
        void hide(session.id).then((refusal) => {
          if (refusal !== null) say({ message: refusal });
        })
      }
      onClear={clearCodeTarget}
      onTarget={onTarget}
    />
  );
}
