import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { isLaunching, LAUNCH_WORDS_MS } from '@/app-state/launch';
import { clamp } from '@/foundation/clamp';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';

import { useSuggestionPlaces, type SuggestionPlace } from './suggestion-places';
import { PENDING_OUT_MS, PendingRow, ROW_HEIGHT, SuggestionRow, WRITE_MS } from './suggestion-row';
import { SHOWN_SUGGESTIONS } from './suggestions';
import { useSuggestions } from './use-suggestions';
import { WriteIn } from './write-in';

/** Below the words of a row. */
const ROW_AIR = spacing.md;
export const SUGGESTIONS_HEIGHT = ROW_HEIGHT * SHOWN_SUGGESTIONS;
/** From what stands above the list. */
export const STARTERS_GAP = spacing.xxl;

/** How many rows have their words whole in the room below the greeting. */
export const rowsThatFit = (room: number) =>
  clamp(Math.floor((room - STARTERS_GAP + ROW_AIR) / ROW_HEIGHT), 0, SHOWN_SUGGESTIONS);

const WIDEST = 420;

/** When the list first shows, its rows are written one after another, in milliseconds. */
const FIRST_ROW_MS = 140;
const ROW_STEP_MS = 80;

interface ListProps {
  onPick: (prompt: string) => void;
  /** How many rows are shown at most. */
  rows?: number;
  /** Otherwise it can only be looked at. */
  interactive?: boolean;
}

/** The starter prompts of a new chat. */
export function SuggestionList({ onPick, rows = SHOWN_SUGGESTIONS, interactive = true }: ListProps) {
  const styles = useStyles();
  const { suggestions, dismiss } = useSuggestions({ replenishes: interactive });
  const places = useSuggestionPlaces(suggestions, SHOWN_SUGGESTIONS);
  const [launchWait] = useState(() => (isLaunching() ? LAUNCH_WORDS_MS : 0));

  return (
    <View style={[styles.list, !interactive && styles.still]}>
      {places?.slice(0, rows).map((row, index) => {
        const delay = launchWait + FIRST_ROW_MS + index * ROW_STEP_MS;
        return (
          <View key={index}>
            {index > 0 && (
              <WriteIn delay={delay} duration={WRITE_MS} style={styles.line}>
                <View style={styles.hairline} />
              </WriteIn>
            )}
            <Place row={row} firstDelay={delay} onPick={onPick} onDismiss={dismiss} interactive={interactive} />
          </View>
        );
      })}
    </View>
  );
}

interface PlaceProps extends Required<Omit<ListProps, 'rows'>> {
  row: SuggestionPlace;
  /** How long its first row waits before it is written. Those that follow come at once. */
  firstDelay: number;
  onDismiss: (prompt: string) => void;
}

/** One place of the list. A pending row gives way to the suggestion that it was waiting for. */
function Place({ row, firstDelay, ...actions }: PlaceProps) {
  const prompt = row?.prompt ?? null;
  const [shown, setShown] = useState({ prompt, delay: firstDelay, pendingExits: 0 });
  const { delay, pendingExits } = shown;
  if (shown.prompt !== prompt) {
    const isAwaited = shown.prompt === null;
    setShown({ prompt, delay: isAwaited ? PENDING_OUT_MS : 0, pendingExits: pendingExits + (isAwaited ? 1 : 0) });
  }

  return (
    <>
      {row ? (
        <SuggestionRow key={row.prompt} prompt={row.prompt} icon={row.icon} delay={delay} {...actions} />
      ) : (
        <PendingRow delay={delay} />
      )}
      {pendingExits > 0 && <PendingExit key={pendingExits} />}
    </>
  );
}

function PendingExit() {
  const styles = useStyles();
  const [isOver, setOver] = useState(false);
  useEffect(() => {
    const over = setTimeout(() => setOver(true), PENDING_OUT_MS);
    return () => clearTimeout(over);
  }, []);
  if (isOver) return null;
  return (
    <View style={styles.over}>
      <PendingRow leaving />
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  list: { width: '100%', maxWidth: WIDEST, height: SUGGESTIONS_HEIGHT, paddingHorizontal: spacing.lg },
  still: { pointerEvents: 'none' },
  line: { position: 'absolute', top: 0, left: spacing.lg, right: spacing.lg },
  over: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  hairline: { height: StyleSheet.hairlineWidth, backgroundColor: colors.hairline },
}));
