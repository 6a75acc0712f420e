import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';

import { threadHost } from '@/app-state/thread-host';
import { PillButton } from '@/controls/pill-button';
import { useUnsentThreads } from '@/thread-data/waiting-chats';

const OPENS = { sf: 'chevron.right', fallback: IconChevronRight } as const;

/** Leads to the thread with the latest words that have not been sent. */
export function UnsentNote() {
  const [latest] = useUnsentThreads();
  if (latest === undefined) return null;
  return <PillButton glass label="A message hasn’t been sent yet" trailing={OPENS} onPress={() => void threadHost()?.openThread(latest)} />;
}
