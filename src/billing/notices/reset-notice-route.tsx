import { useRouter } from 'expo-router';
import { useEffect, useState } from 'react';

import { slideAway } from '@/platform/slide-away';

import { InfoSheet } from '../info-sheet';
import { afterSheet, USAGE_HREF } from './after-sheet';
import { useAcknowledgeResetNotice, useResetNotice } from './reset-notice';

/** How long the sheet waits for a notice. */
const WAIT_MS = 1500;

/** Tells the person that their usage was reset. */
export function ResetNoticeRoute() {
  const router = useRouter();
  const pending = useResetNotice();
  const acknowledge = useAcknowledgeResetNotice();
  // Once it is acknowledged there is no notice any more, and the sheet still has to show it.
  const [notice, setNotice] = useState(pending);
  if (pending && pending.id !== notice?.id) setNotice(pending);
  const id = notice?.id;

  useEffect(() => {
    if (id !== undefined) {
      acknowledge();
      return;
    }
    const timer = setTimeout(() => {
      if (router.canGoBack()) slideAway(router.back);
    }, WAIT_MS);
    return () => clearTimeout(timer);
  }, [acknowledge, id, router]);

  if (!notice) return null;
  const close = () => {
    if (router.canGoBack()) slideAway(router.back);
  };
  const checkUsage = () => {
    afterSheet.set(USAGE_HREF);
    close();
  };
  return (
    <InfoSheet
      title={notice.title}
      lines={[notice.body]}
      action="Got it"
      onAction={close}
      secondary="Check usage"
      onSecondary={checkUsage}
    />
  );
}
