import { memo, useMemo, useState } from 'react';

import { normalizeForSearch, searchTerm } from '@/foundation/search-text';
import { formatLongAge } from '@/foundation/time-words';
import { useColors } from '@/foundation/theme/theme';
import { Button } from '@/kit/button';
import { font, foregroundStyle, tint } from '@/kit/modifiers';
import { NavigationLink } from '@/kit/navigation-link';
import { routeOf } from '@/kit/pages/routes';
import { QUIET } from '@/kit/rows/bare-row';
import { NavRow } from '@/kit/rows/nav-row';
import { LoadingRow } from '@/kit/rows/plain-rows';
import { SectionFooter, SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { VStack } from '@/kit/stacks';
import { SwipeActions } from '@/kit/swipe-actions';
import { Text } from '@/kit/text';

import { formatCount } from '../count-of';
import { MEMORIES_FETCH_CAP, type Memory } from './memory-api';
import { MEMORY_ROUTES } from './memory-routes';
import type { Memories } from './memory-store';

const AT_ONCE = 30;

interface MemoriesSectionProps {
  list: Memories;
  /** Without one, all memories are listed. */
  search: string;
  onForget: (memory: Memory) => void;
  onRetry: () => void;
}

export function MemoriesSection({ list: { rows, totalItems, error }, search, onForget, onRetry }: MemoriesSectionProps) {
  const [most, setMost] = useState(AT_ONCE);
  const found = useMemo(() => sortMemories(findMemories(rows ?? [], search)), [rows, search]);

  const content = () => {
    if (!rows) return <LoadingRow />;
    if (rows.length === 0) {
      return error ? (
        <Button label="Try again" onPress={onRetry} />
      ) : (
        <Text modifiers={[QUIET]}>No memories yet. Korvu saves them as you chat.</Text>
      );
    }
    if (found.length === 0) return <Text modifiers={[QUIET]}>{`No memories match “${search}”.`}</Text>;
    return (
      <>
        {found.slice(0, most).map((memory) => (
          <MemoryRow key={memory.id} memory={memory} onForget={onForget} />
        ))}
        {found.length > most && <Button label="Show more" onPress={() => setMost(most + AT_ONCE)} />}
      </>
    );
  };
  return (
    <Section
      header={<SectionHeader>{search ? 'Results' : 'Saved memories'}</SectionHeader>}
      footer={<SectionFooter error={error}>{rows?.length && !search ? countLine(rows.length, totalItems) : null}</SectionFooter>}
    >
      {!search && rows && <NavRow value={MEMORY_ROUTES.add} title="Add memory" />}
      {content()}
    </Section>
  );
}

function findMemories(rows: readonly Memory[], search: string): readonly Memory[] {
  const wanted = searchTerm(search);
  return wanted ? rows.filter(({ memory }) => normalizeForSearch(memory).includes(wanted)) : rows;
}

/** Those that are always remembered first, and then the newest. */
const sortMemories = (rows: readonly Memory[]): Memory[] =>
  [...rows].sort(
    (one, other) => Number(other.isStatic) - Number(one.isStatic) || (other.updatedAt ?? 0) - (one.updatedAt ?? 0),
  );

function countLine(count: number, total: number): string {
  if (count === 1) return '1 memory. Tap it to edit it, or swipe to forget it.';
  const isCut = count >= MEMORIES_FETCH_CAP && total > count;
  const counted = isCut ? `Showing ${formatCount(count)} of ${formatCount(total)}` : formatCount(count);
  return `${counted} memories. Tap one to edit it, or swipe to forget it.`;
}

const NOTE = [font({ textStyle: 'footnote' }), QUIET];

interface MemoryRowProps {
  memory: Memory;
  onForget: (memory: Memory) => void;
}

const MemoryRow = memo(function MemoryRow({ memory, onForget }: MemoryRowProps) {
  const { danger, foreground } = useColors();
  const note = [memory.isStatic && 'Always remembered', memory.updatedAt !== undefined && formatLongAge(memory.updatedAt)]
    .filter(Boolean)
    .join(' · ');
  return (
    <SwipeActions>
      <NavigationLink value={routeOf(MEMORY_ROUTES.edit, memory.id)}>
        <VStack alignment="leading" spacing={2}>
          <Text modifiers={[foregroundStyle(foreground)]}>{memory.memory}</Text>
          {note ? <Text modifiers={NOTE}>{note}</Text> : null}
        </VStack>
      </NavigationLink>
      <SwipeActions.Actions edge="trailing">
        <Button
          role="destructive"
          label="Forget"
          systemImage="trash.fill"
          onPress={() => onForget(memory)}
          modifiers={[tint(danger)]}
        />
      </SwipeActions.Actions>
    </SwipeActions>
  );
});
