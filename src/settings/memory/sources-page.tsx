import { useConvex } from 'convex/react';
import { memo, useEffect } from 'react';

import { atMost } from '@/foundation/at-most';
import { LATE_MS } from '@/foundation/backend/use-late-words';
import { useSteadyCallback } from '@/platform/steady-callback';
import { formatLongAge } from '@/foundation/time-words';
import { useColors } from '@/foundation/theme/theme';
import { Button } from '@/kit/button';
import { disabled, font, foregroundStyle, lineLimit, refreshable, tint } from '@/kit/modifiers';
import { SettingsPage } from '@/kit/pages/settings-page';
import { useLeavePage } from '@/kit/pages/use-leave-page';
import { QUIET } from '@/kit/rows/bare-row';
import { LoadingRow, StaticRow } from '@/kit/rows/plain-rows';
import { SectionFooter } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { VStack } from '@/kit/stacks';
import { SwipeActions } from '@/kit/swipe-actions';
import { Text } from '@/kit/text';

import { countOf } from '../count-of';
import type { MemorySource } from './memory-api';
import { MEMORY_ROUTES } from './memory-routes';
import { loadSources, removeSource, useMemoryRefusal, useMemorySources } from './memory-store';
import { tellUnlessRefused } from './tell-failure';

/** The chats that went into memory, page by page. */
export default function SourcesPage() {
  const client = useConvex();
  const { rows, page, totalPages, totalItems, loading, error } = useMemorySources();
  const refusal = useMemoryRefusal();
  const { leave } = useLeavePage(MEMORY_ROUTES.sources);
  useEffect(() => {
    if (refusal) leave();
  }, [refusal, leave]);

  const load = (wanted: number) => void loadSources(client, wanted);
  const remove = useSteadyCallback((source: MemorySource) => {
    removeSource(client, source.id).catch((failure: unknown) => tellUnlessRefused("Couldn't remove that chat", failure));
  });

  const content = () => {
    if (!rows) return <LoadingRow />;
    if (rows.length > 0) return rows.map((source) => <SourceRow key={source.id} source={source} onRemove={remove} />);
    if (error) return <Button label="Try again" onPress={() => load(page)} />;
    return <StaticRow>Nothing synced yet</StaticRow>;
  };
  const hint = `${countOf(totalItems, 'chat', 'chats')} used for memory. Swipe one to remove it. What Korvu already learned from it is kept.`;
  return (
    <SettingsPage title="Synced chats" modifiers={[refreshable(() => atMost(LATE_MS, loadSources(client, page)))]}>
      <Section footer={<SectionFooter error={error}>{rows?.length ? hint : null}</SectionFooter>}>{content()}</Section>
      {totalPages > 1 && (
        <Section footer={<SectionFooter>{`Page ${page} of ${totalPages}`}</SectionFooter>}>
          <Button label="Next page" onPress={() => load(page + 1)} modifiers={[disabled(loading || page >= totalPages)]} />
          <Button label="Previous page" onPress={() => load(page - 1)} modifiers={[disabled(loading || page <= 1)]} />
        </Section>
      )}
    </SettingsPage>
  );
}

const NOTE = [font({ textStyle: 'footnote' }), QUIET, lineLimit(2)];

function stateWords({ status, summary }: MemorySource) {
  if (status === 'failed') return 'Sync failed';
  return status === 'done' || status === 'unknown' ? (summary ?? 'Stored in memory') : 'Syncing';
}

interface SourceRowProps {
  source: MemorySource;
  onRemove: (source: MemorySource) => void;
}

const SourceRow = memo(function SourceRow({ source, onRemove }: SourceRowProps) {
  const { danger, foreground } = useColors();
  const { threadTitle, title, updatedAt } = source;
  const note = updatedAt === undefined ? stateWords(source) : `${stateWords(source)} · ${formatLongAge(updatedAt)}`;
  return (
    <SwipeActions>
      <VStack alignment="leading" spacing={2}>
        <Text modifiers={[foregroundStyle(foreground), lineLimit(1)]}>{threadTitle ?? title}</Text>
        <Text modifiers={NOTE}>{note}</Text>
      </VStack>
      <SwipeActions.Actions edge="trailing">
        <Button
          role="destructive"
          label="Remove"
          systemImage="trash.fill"
          onPress={() => onRemove(source)}
          modifiers={[tint(danger)]}
        />
      </SwipeActions.Actions>
    </SwipeActions>
  );
});
