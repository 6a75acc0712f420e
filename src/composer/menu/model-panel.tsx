/*
 * Turns the entries of a model list into headings and rows within a PanelList, and picks what
 * stands below them. While the list loads, that is a problem's text if there is one, else
 * placeholder rows; once loaded, a locked list gets a note about plans. Picks and pins go straight
 * to the callbacks with the model's key, so no choice is stored here.
 */
import { Text, View } from 'react-native';

import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import type { ModelListEntry } from '@/models/list-entries';
import type { ModelList } from '@/models/use-model-list';

import { MAX_TEXT_SCALE, ROW_HEIGHT, SLIDER_BAR } from './measures';
import { ModelRow } from './model-row';
import { PanelList } from './panel-list';

interface Props {
  list: ModelList;
  /**
   * PanelList is told it is up only once loading is over as well.
   */
  up: boolean;
  query: string;
  onPick: (key: string) => void;
  onTogglePin: (key: string) => void;
}

/**
 * Headings and models share one list, so their keys must differ from each other.
 */
const keyOf = ({ key }: ModelListEntry) => key;

/** The models to choose from. */
export function ModelPanel({ list, up, query, onPick, onTogglePin }: Props) {
  const { entries, picked, locked, loading, problem, canPin } = list;
  const { foreground } = useColors();
  // Trimmed only for the message about no matches: a query of two spaces gives none, and “ abc ”
  // is quoted as “abc”. PanelList still gets the query as typed.
  const wanted = query.trim();
  return (
    <PanelList
      data={entries}
      keyOf={keyOf}
      query={query}
      up={up && !loading}
      search={!locked}
      foot={SLIDER_BAR}
      empty={wanted && !loading ? `No models match “${wanted}”.` : undefined}
      footer={loading ? problem ? <Note>{problem}</Note> : <WaitingRows /> : locked ? <Note>Picking a model needs a paid plan.</Note> : null}
      renderItem={(entry) =>
        entry.kind === 'heading' ? (
          <Heading title={entry.title} />
        ) : (
          <ModelRow
            model={entry.model}
            label={entry.label}
            picked={entry.key === picked}
            pinned={entry.pinned}
            canPin={canPin}
            ink={foreground}
            onPick={onPick}
            onTogglePin={onTogglePin}
          />
        )
      }
    />
  );
}

/**
 * The text sits at the bottom of a fixed height, close to the rows it names.
 */
function Heading({ title }: { title: string }) {
  const styles = useStyles();
  return (
    <View style={styles.heading}>
      <Text role="heading" aria-level={2} numberOfLines={1} maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.note}>
        {title}
      </Text>
    </View>
  );
}

function Note({ children }: { children: string }) {
  const styles = useStyles();
  return (
    <Text maxFontSizeMultiplier={MAX_TEXT_SCALE} style={[styles.note, styles.alone]}>
      {children}
    </Text>
  );
}

/**
 * A guess at the length, since the number of models isn't known yet.
 */
const WAITING = 6;

/**
 * Screen readers get one progress bar for the whole group. The rows have the height of real ones,
 * and as their order never changes, the index will do as a key.
 */
function WaitingRows() {
  const styles = useStyles();
  return (
    <View role="progressbar" aria-label="Loading models" aria-busy>
      {Array.from({ length: WAITING }, (_, place) => (
        <View key={place} style={styles.waiting}>
          <View style={styles.disc} />
          <View style={styles.bar} />
        </View>
      ))}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  heading: { height: 32, justifyContent: 'flex-end', paddingHorizontal: 18, paddingBottom: 4 },
  note: { ...typography.footnote, color: colors.foregroundMuted },
  alone: { paddingHorizontal: 18, paddingVertical: 12 },
  waiting: { height: ROW_HEIGHT, flexDirection: 'row', alignItems: 'center', gap: 14, paddingHorizontal: 18 },
  disc: { width: 22, height: 22, marginHorizontal: 2, borderRadius: 11, backgroundColor: colors.hover },
  bar: { width: 132, height: 12, borderRadius: 6, backgroundColor: colors.hover },
}));
