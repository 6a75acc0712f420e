import { useEffect, useState } from 'react';

import { InfoSheet } from '../info-sheet';
import { leaveSheet } from '../leave-sheet';
import { afterSheet, USAGE_HREF } from './after-sheet';
import { useOnceShown } from './once-shown';
import { useAcknowledgeResetNotice, useResetNotice } from './reset-notice';

/** How long the sheet waits for a notice. */
const WAIT_MS = 1500;

/** Tells the person that their usage was reset. */
export function ResetNoticeRoute() {
  const pending = useResetNotice();
  const acknowledge = useAcknowledgeResetNotice();
  // Once it is acknowledged there is no notice any more, and the sheet still has to show it.
  const [notice, setNotice] = useState(pending);
  if (pending && pending.id !== notice?.id) setNotice(pending);
  const id = notice?.id;

  useEffect(() => {
    if (id !== undefined) return;
    const timer = setTimeout(leaveSheet, WAIT_MS);
    return () => clearTimeout(timer);
  }, [id]);
  useOnceShown(id, acknowledge);

  if (!notice) return null;
  const checkUsage = () => {
    afterSheet.set(USAGE_HREF);
    leaveSheet();
  };
  return (
    <InfoSheet
      title={notice.title}
      lines={[notice.body]}
      action="Got it"
      onAction={leaveSheet}
      secondary="Check usage"
      onSecondary={checkUsage}
    />
  );
}
