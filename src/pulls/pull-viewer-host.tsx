import { useLingeringValue } from '@/controls/use-lingering';
import { useStore } from '@/foundation/store';
import { pullKey } from '@/message/pull-card';

import { closePull, pullViewer, useDrawsPulls } from './pull-viewer';
import { ChatPullSheet } from './sheet/chat-pull-sheet';

/** How long a sheet takes to slide away. */
const LEAVE_MS = 600;

/** Draws the app's pull request sheet. Mounted once. */
export function PullViewerHost() {
  useDrawsPulls();
  const pull = useStore(pullViewer);
  const shown = useLingeringValue(pull, LEAVE_MS);
  return shown && <ChatPullSheet key={pullKey(shown)} pull={shown} visible={pull !== null} close={closePull} />;
}
