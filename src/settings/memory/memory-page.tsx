import { useConvex } from 'convex/react';
import { useDeferredValue, useState } from 'react';

import { atMost } from '@/foundation/at-most';
import { LATE_MS } from '@/foundation/backend/use-late-words';
import { useSteadyCallback } from '@/platform/steady-callback';
import { Button } from '@/kit/button';
import { ContentUnavailableView } from '@/kit/content-unavailable-view';
import { refreshable, searchable } from '@/kit/modifiers';
import { PLANS_ROUTE } from '@/kit/pages/routes';
import { useSettingsNav } from '@/kit/pages/settings-nav';
import { SettingsPage } from '@/kit/pages/settings-page';
import { Unavailable } from '@/kit/rows/plain-rows';

import { ComesAfter } from '../comes-after';
import { LoadingSection } from '../loading-section';
import { ForgetEverything } from './forget-everything';
import { MemoriesSection } from './memories-section';
import type { Memory } from './memory-api';
import { forgetMemory, refreshMemories, refreshMemory, useMemories } from './memory-store';
import { MemoryToggle } from './memory-toggle';
import { SyncedChatsSection } from './synced-chats-section';
import { tellUnlessRefused } from './tell-failure';
import { useMemoryAccess } from './use-memory-access';
import { useMemoryForms } from './use-memory-forms';

/** So few memories are found without a search. */
const MOST_WITHOUT_SEARCH = 6;

export default function MemoryPage() {
  const client = useConvex();
  const { push } = useSettingsNav();
  const access = useMemoryAccess();
  const memories = useMemories();
  useMemoryForms();

  const canSearch = access === 'ready' && (memories.rows?.length ?? 0) > MOST_WITHOUT_SEARCH;
  const [typed, setTyped] = useState('');
  // The search field goes, and its text with it.
  if (!canSearch && typed) setTyped('');
  const query = useDeferredValue(typed).trim();

  const forget = useSteadyCallback((memory: Memory) => {
    forgetMemory(client, memory.id).catch((error: unknown) => tellUnlessRefused("Couldn't forget that memory", error));
  });

  const content = () => {
    if (access === 'loading') return <LoadingSection />;
    if (access === 'unpaid') {
      return (
        <ContentUnavailableView
          title="Memory comes with a paid plan"
          description="Korvu remembers your preferences, projects and context across chats."
          systemImage="brain"
          actions={<Button label="See plans" onPress={() => push(PLANS_ROUTE)} />}
        />
      );
    }
    if (access === 'unavailable') {
      return <Unavailable title="Memory isn't available" symbol="brain" description="Memory isn't set up on this deployment." />;
    }
    if (access === 'unreachable') {
      return (
        <Unavailable
          title="Couldn't load memory"
          symbol="exclamationmark.triangle.fill"
          description="It comes as soon as Korvu can be reached."
        />
      );
    }
    return (
      // The search field comes with the memories.
      <ComesAfter loaded={memories.rows !== undefined || memories.error !== null}>
        {!query && <MemoryToggle />}
        <MemoriesSection list={memories} search={query} onForget={forget} onRetry={() => void refreshMemories(client)} />
        {!query && <SyncedChatsSection />}
        {!query && <ForgetEverything />}
      </ComesAfter>
    );
  };

  return (
    <SettingsPage
      title="Memory"
      modifiers={[
        refreshable(() => atMost(LATE_MS, refreshMemory(client))),
        canSearch && searchable(undefined, { prompt: 'Search memories', onChange: setTyped }),
      ]}
    >
      {content()}
    </SettingsPage>
  );
}
