/*
 * Lists what an app can do, one row per ability with a symbol beside it. The app's name and
 * listing id go into abilitiesOf together with the live list of apps, and the rows are drawn from
 * the result. A long list starts cut to its first rows, with a button that opens the rest.
 */
import { useMemo, useState } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { Button } from '@/kit/button';
import { Image } from '@/kit/image';
import { frame } from '@/kit/modifiers';
import { SectionHeader } from '@/kit/rows/section-notes';
import { Section } from '@/kit/section';
import { HStack } from '@/kit/stacks';
import { Text } from '@/kit/text';
import { abilitiesOf } from '@/store/abilities';
import type { AppEntry } from '@/store/entries';
import { storeApi } from '@/store/store-api';

import { abilitySymbol } from './ability-symbol';

/**
 * With 9 abilities, 8 rows and a "Show all 9" button appear; with 8 there is no button.
 */
const FIRST = 8;
const SQUARE = [frame({ width: 24, height: 24 })];

/** What an app can do. Only here are the many names worth the work. */
export function ListingAbilities({ app: { name, listingId } }: { app: AppEntry }) {
  const apps = useLiveQuery(storeApi.listApps, {});
  const abilities = useMemo(() => abilitiesOf(name, listingId, apps), [name, listingId, apps]);
  const [showsAll, setShowsAll] = useState(false);
  // Has to stay below the hooks, which React needs called in the same order on every render.
  if (abilities.length === 0) return null;
  return (
    <Section header={<SectionHeader>What it can do</SectionHeader>}>
      {(showsAll ? abilities : abilities.slice(0, FIRST)).map((ability) => (
        <HStack key={ability} spacing={12}>
          <Image systemName={abilitySymbol(ability)} size={19} modifiers={SQUARE} />
          <Text>{ability}</Text>
        </HStack>
      ))}
      {!showsAll && abilities.length > FIRST && (
        <Button label={`Show all ${abilities.length}`} onPress={() => setShowsAll(true)} />
      )}
    </Section>
  );
}
