import { useConvex } from 'convex/react';
import { useEffect, useRef } from 'react';

import { tellFailure } from '@/foundation/tell-failure';
import { formatLongAge } from '@/foundation/time-words';
import { useColors } from '@/foundation/theme/theme';
import { useTask } from '@/foundation/use-task';
import { tint } from '@/kit/modifiers';
import { ProgressView } from '@/kit/progress-view';
import { QuietActionRow } from '@/kit/rows/action-row';
import { NavRow } from '@/kit/rows/nav-row';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';

import { formatCount } from '../count-of';
import { MEMORY_ROUTES } from './memory-routes';
import { loadSources, startSync, useMemorySources } from './memory-store';
import { tellUnlessRefused } from './tell-failure';
import { coolingDown, useMemorySync, type MemorySync } from './use-memory-sync';

const NOT_STARTED = new Map([
  ['paid', 'Syncing past chats requires a paid plan.'],
  ['running', 'A sync is already running.'],
  ['cooldown', 'You can sync your past chats once a day.'],
  ['empty', 'Nothing new to sync.'],
  ['disabled', 'Turn on memory to sync.'],
]);

const whyNotStarted = (reason = '') => NOT_STARTED.get(reason) ?? "Couldn't start the sync. Try again.";

/** Has past chats read into memory, and leads to those that were. */
export function SyncedChatsSection() {
  const client = useConvex();
  const { foreground } = useColors();
  const sync = useMemorySync();
  const { totalItems } = useMemorySources();
  const { busy: isStarting, run } = useTask();
  const { isRunning, lastRun, known } = sync;

  const wasRunning = useRef(isRunning);
  useEffect(() => {
    if (wasRunning.current && !isRunning) void loadSources(client, 1);
    wasRunning.current = isRunning;
  }, [isRunning, client]);

  const start = async () => {
    try {
      const result = await startSync(client);
      if (result.started) return;
      tellFailure("The sync didn't start", whyNotStarted(result.reason));
    } catch (error) {
      tellUnlessRefused("Couldn't start the sync", error);
    }
  };

  const total = isRunning ? (lastRun?.totalThreads ?? 0) : 0;
  return (
    <Section
      header={<SectionHeader>Synced chats</SectionHeader>}
      footer={<SectionFooter>{syncWords(sync, isStarting)}</SectionFooter>}
    >
      <QuietActionRow
        title="Sync past chats"
        busy={isStarting || isRunning}
        unavailable={!known || coolingDown(sync)}
        onPress={() => void run(start)}
      />
      {total > 0 && (
        <ProgressView value={Math.min(1, (lastRun?.processedThreads ?? 0) / total)} modifiers={[tint(foreground)]} />
      )}
      <NavRow
        value={MEMORY_ROUTES.sources}
        title="Chats used for memory"
        detail={totalItems > 0 ? formatCount(totalItems) : undefined}
      />
    </Section>
  );
}

function syncWords(sync: MemorySync, isStarting: boolean): string {
  const { isRunning, lastRun } = sync;
  if (isRunning && lastRun && lastRun.totalThreads > 0) {
    return `Syncing ${lastRun.processedThreads} of ${lastRun.totalThreads} chats…`;
  }
  if (isRunning || isStarting) return 'Starting the sync…';
  if (lastRun?.status === 'failed') return "The last sync didn't finish. Try again.";
  if (!coolingDown(sync)) return 'Add your older chats to memory.';
  const when = lastRun?.finishedAt === undefined ? 'recently' : formatLongAge(lastRun.finishedAt);
  return `Synced ${when}. You can sync once a day.`;
}
