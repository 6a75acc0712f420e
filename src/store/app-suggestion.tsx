import { useMemo } from 'react';
import { Pressable, Text, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { usePaidPlan } from '@/billing/use-billing';
import { OPEN_CARD_MAX_WIDTH } from '@/controls/open-card';
import { Surface } from '@/controls/surface';
import { usePress } from '@/foundation/press';
import { createThemedStyles } from '@/foundation/theme/theme';
import type { PhaseOf } from '@/message/phases';

import { appEntryId, type StoreEntry } from './entries';
import { PLAN_REQUIRED } from './failure-words';
import { GET_WIDTH, GetButton } from './get-button';
import { useListingRoads } from './listing-roads';
import { AppLogo } from './logo-tile';
import { useStoreCatalogue } from './use-store-catalogue';
import { useStoreGet } from './use-store-get';
import { VerifiedSeal } from './verified-seal';

const TEXT_SCALE = 1.4;
const NO_ITEMS: NonNullable<PhaseOf<'integrationSuggestion'>['items']> = [];

/** The apps that a reply suggests, each with a button that installs it. */
export function AppSuggestion({ phase: { items = NO_ITEMS } }: { phase: PhaseOf<'integrationSuggestion'> }) {
  const styles = useStyles();
  const store = useStoreCatalogue();
  const roads = useListingRoads();
  const known = store.status === 'ready' ? store.entries : undefined;
  const cards = useMemo(() => {
    const byId = known && new Map(known.map((entry) => [entry.id, entry]));
    const all = items.map(({ integrationId, name }) => ({ integrationId, name, entry: byId?.get(appEntryId(integrationId)) }));
    return byId ? all.filter(({ entry }) => entry) : all;
  }, [known, items]);
  const entries = useMemo(() => cards.flatMap(({ entry }) => entry ?? []), [cards]);
  const { busy, get } = useStoreGet(entries, roads);

  if (cards.length === 0) return null;
  return (
    <View style={styles.column}>
      {cards.map(({ integrationId, name, entry }) => (
        <Surface key={integrationId} style={styles.card}>
          <Words name={name} entry={entry} onOpen={roads.onOpen} />
          {entry ? (
            <GetButton entry={entry} busy={busy.has(entry.id)} onGet={get} onOpen={roads.onOpen} />
          ) : (
            <View style={styles.noButton} />
          )}
        </Surface>
      ))}
    </View>
  );
}

interface WordsProps {
  /** Until the store has told its own. */
  name: string;
  entry?: StoreEntry;
  onOpen: (entryId: string) => void;
}

function Words({ name, entry, onOpen }: WordsProps) {
  const styles = useStyles();
  const { handlers, scaleStyle, tapped } = usePress({ scaleTo: 0.985 });
  const needsPlan = usePaidPlan() === false && entry?.installed === false;
  const title = entry?.name ?? name;
  const line = needsPlan ? PLAN_REQUIRED : entry?.description;
  return (
    <Animated.View style={[styles.words, scaleStyle]}>
      <Pressable
        {...handlers}
        role="button"
        aria-label={line ? `${title}, ${line}` : title}
        disabled={!entry}
        onPress={() => {
          if (!entry) return;
          tapped();
          onOpen(entry.id);
        }}
        style={styles.pressable}
      >
        <AppLogo logoUrl={entry?.logoUrl} />
        <View style={styles.lines}>
          <View style={styles.nameLine}>
            <Text numberOfLines={1} maxFontSizeMultiplier={TEXT_SCALE} style={styles.name}>
              {title}
            </Text>
            {entry?.verified && <VerifiedSeal />}
          </View>
          <Text numberOfLines={needsPlan ? 2 : 1} maxFontSizeMultiplier={TEXT_SCALE} style={styles.line}>
            {line || ' '}
          </Text>
        </View>
      </Pressable>
    </Animated.View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  column: { width: '100%', maxWidth: OPEN_CARD_MAX_WIDTH, gap: 8 },
  card: { flexDirection: 'row', alignItems: 'center', gap: 10, padding: 10, paddingRight: 12 },
  words: { flex: 1, minWidth: 0 },
  pressable: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  lines: { flex: 1, minWidth: 0 },
  nameLine: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600', color: colors.foreground },
  line: { fontSize: 13, lineHeight: 18, color: colors.foregroundMuted },
  /** Keeps the words in place until the button comes. */
  noButton: { width: GET_WIDTH },
}));
