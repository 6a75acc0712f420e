/*
 * Draws a card that offers to start a project, and turns into a way to open that project once the
 * offer is accepted. A press runs through `answer`, which sends one of two mutations; the card
 * does not record the decision itself but waits for it to come back in `phase`. Local state covers
 * only the time while a mutation is under way. Starting and opening share one tap guard because
 * their buttons follow each other in the same card.
 */
import { useConvex } from 'convex/react';
import { useState } from 'react';
import { Text, View } from 'react-native';

import { onePress } from '@/app-state/one-press';
import { threadHost } from '@/app-state/thread-host';
import { useComputerRequests } from '@/code/computer-request/requests-context';
import { OPEN_CARD_MAX_WIDTH } from '@/controls/open-card';
import { PillButton } from '@/controls/pill-button';
import { PROJECT_GLYPH } from '@/controls/project-glyph';
import { Surface } from '@/controls/surface';
import { Icon } from '@/foundation/icon';
import { useSecondTap } from '@/foundation/second-tap';
import { tellFailure } from '@/foundation/tell-failure';
import { createThemedStyles } from '@/foundation/theme/theme';
import type { PhaseOf } from '@/message/phases';
import { projectsApi } from '@/thread-data/projects';

/**
 * Pairs each choice with its mutation and the words shown when it fails. The keys are also the
 * values of `underway` and the first word of the press name.
 */
const ANSWERS = {
  start: { send: projectsApi.acceptSuggestion, failure: 'Couldn’t start the project' },
  skip: { send: projectsApi.dismissSuggestion, failure: 'Couldn’t answer that' },
};

const TEXT_SCALE = 1.4;

interface Props {
  phase: PhaseOf<'projectSuggestion'>;
  messageId: string;
  /** The reply is still being written. */
  live: boolean;
}

/** A reply's suggestion to go on with the chat in a project of its own. */
export function ProjectSuggestion({ phase, messageId, live }: Props) {
  const styles = useStyles();
  const client = useConvex();
  // A null context counts as a chat that cannot take an answer, and the buttons stay away.
  const isSaved = useComputerRequests() !== null;
  const [underway, setUnderway] = useState<keyof typeof ANSWERS | null>(null);
  const { call, name = 'New project', decision, projectId } = phase;

  const answer = async (choice: keyof typeof ANSWERS) => {
    // Without a `call` the mutation could not say which suggestion it answers. `underway` also
    // stops a second choice while the first is being sent.
    if (underway || !call) return;
    setUnderway(choice);
    const { send, failure } = ANSWERS[choice];
    try {
      // The name has to be the same after a remount, so it is built from ids and not from state:
      // `start` on message `m` and call `c` gives `start project m c`. Starting and skipping have
      // different names, so only `underway` keeps them apart.
      const press = { name: `${choice} project ${messageId} ${call}` };
      await onePress(press, () => client.mutation(send, { messageId, call }));
    } catch (error) {
      tellFailure(failure, error);
    }
    // Reached after a reported failure too, which makes the buttons usable for another try.
    setUnderway(null);
  };

  // Holds the project's id rather than true, so it can go straight to `openProject`. An accepted
  // suggestion without an id shows no buttons, as `canAnswer` is false once there is a decision.
  const open = decision === 'accepted' && projectId;
  const canAnswer = !decision && isSaved && !live && call;
  // The key changes from `start` to `open` when the button does, so a quick second tap meant for
  // the first does not open the project.
  const act = useSecondTap(open ? 'open' : 'start');
  return (
    <Surface style={styles.card}>
      <View style={styles.head}>
        <View style={styles.tile}>
          <Icon {...PROJECT_GLYPH} size={20} ink="foregroundSoft" />
        </View>
        <View style={styles.words}>
          <Text numberOfLines={1} maxFontSizeMultiplier={TEXT_SCALE} style={styles.name}>
            {name}
          </Text>
          <Text numberOfLines={2} maxFontSizeMultiplier={TEXT_SCALE} style={styles.line}>
            {lineOf(phase)}
          </Text>
        </View>
      </View>
      {(open || canAnswer) && (
        <View style={styles.buttons}>
          {open ? (
            <PillButton label="Open project" onPress={() => act(() => threadHost()?.openProject(open))} />
          ) : (
            <>
              <PillButton
                label="Not now"
                disabled={underway === 'start'}
                busy={underway === 'skip'}
                onPress={() => void answer('skip')}
              />
              <PillButton
                primary
                label="Start project"
                disabled={underway === 'skip'}
                busy={underway === 'start'}
                onPress={() => act(() => void answer('start'))}
              />
            </>
          )}
        </View>
      )}
    </Surface>
  );
}

/**
 * A decision goes before the description. An empty description falls back to the default line as
 * well, because of `||`.
 */
function lineOf({ decision, description }: PhaseOf<'projectSuggestion'>): string {
  if (decision === 'accepted') return 'Project started. This chat is in it.';
  if (decision === 'dismissed') return 'Not started';
  return description || 'Start a project for this chat';
}

const useStyles = createThemedStyles((colors) => ({
  card: { width: '100%', maxWidth: OPEN_CARD_MAX_WIDTH, padding: 10, gap: 10 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  tile: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    borderCurve: 'continuous',
    backgroundColor: colors.secondary,
  },
  words: { flex: 1, minWidth: 0 },
  name: { fontSize: 14, lineHeight: 20, fontWeight: '500', color: colors.foreground },
  line: { fontSize: 12.5, lineHeight: 18, color: colors.foregroundMuted },
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: 8 },
}));
