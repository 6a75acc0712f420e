/*
 * Sums up a pull request in up to three short chips: its state, its checks and its merging. The
 * texts and tones are worked out without React, and the component then maps each tone to a colour
 * of the current theme. Texts double as keys, which holds because the three kinds of chip share no
 * wording.
 */
import { Text, View } from 'react-native';

import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

import { DIFF_INKS } from '../diff-inks';
import { checksStanding } from '../records/checks';
import type { PullDetail } from '../records/detail';

/**
 * Says what a chip means rather than its colour, so that both schemes can differ.
 */
type Tone = 'good' | 'bad' | 'plain' | 'soft';

interface Chip {
  text: string;
  tone: Tone;
}

const STANDINGS = {
  failing: { text: 'Checks failed', tone: 'bad' },
  pending: { text: 'Checks pending', tone: 'soft' },
  passing: { text: 'Checks passed', tone: 'good' },
} as const;

/** How the pull request, its checks and its merging stand. */
export function chipsOf(detail: PullDetail): Chip[] {
  // No standing means no chip for the checks. Merging is spoken of only for an open pull request
  // that isn't a draft.
  const standing = checksStanding(detail.checks);
  return [
    stateChip(detail),
    ...(standing ? [STANDINGS[standing]] : []),
    ...(detail.state === 'open' && !detail.draft ? [mergeChip(detail)] : []),
  ];
}

/**
 * State goes before draft, so a draft that was closed reads “Closed”.
 */
function stateChip({ state, draft }: PullDetail): Chip {
  if (state === 'merged') return { text: 'Merged', tone: 'plain' };
  if (state === 'closed') return { text: 'Closed', tone: 'bad' };
  return draft ? { text: 'Draft', tone: 'plain' } : { text: 'Open', tone: 'good' };
}

/**
 * Shows just the most pressing fact, in this order: conflicts, being behind, auto-merge. With
 * conflicts and 3 commits behind, only “Merge conflicts” appears.
 */
function mergeChip({ mergeable, behindBy, autoMerge }: PullDetail): Chip {
  if (mergeable === 'conflicting') return { text: 'Merge conflicts', tone: 'bad' };
  // Zero and an unknown count both pass on to the next case.
  if (behindBy) return { text: `${behindBy} behind`, tone: 'soft' };
  if (autoMerge) return { text: 'Auto-merge on', tone: 'soft' };
  return { text: mergeable === 'mergeable' ? 'No conflicts' : 'Checking for conflicts…', tone: 'soft' };
}

export function SummaryChips({ detail }: { detail: PullDetail }) {
  const styles = useStyles();
  const { scheme, colors } = useTheme();
  const { added, removed } = DIFF_INKS[scheme];
  // Good and bad borrow the inks of added and removed lines in a diff.
  const inks: Record<Tone, string> = {
    good: added,
    bad: removed,
    plain: colors.foreground,
    soft: colors.foregroundSoft,
  };
  return (
    <View style={styles.chips}>
      {chipsOf(detail).map(({ text, tone }) => (
        <Text key={text} style={[styles.chip, { color: inks[tone] }]}>
          {text}
        </Text>
      ))}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: {
    ...typography.footnote,
    fontWeight: '600',
    overflow: 'hidden',
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 15,
    backgroundColor: colors.sheetCard,
  },
}));
