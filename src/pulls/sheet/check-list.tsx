/*
 * Folds a list of checks into a single pressable line: ring, count, summary in words and short
 * commit. Pressing the line unfolds one row for each check below it. The ring and the words come
 * from the same checkSegments call, so they are counted from the same list.
 */
import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { Collapsible } from '@/controls/collapsible';
import { GlassSurface } from '@/controls/glass-surface';
import { DisclosureChevron } from '@/controls/step/disclosure-chevron';
import { createThemedStyles } from '@/foundation/theme/theme';
import { radius, typography } from '@/foundation/theme/tokens';

import type { Check } from '../records/checks';
import { CheckRing } from './check-ring';
import { CheckRows } from './check-rows';
import { checkSegments } from './check-segments';

/**
 * Characters of the commit hash that are shown, so a full hash of 40 becomes its first 7.
 */
const SHORT_SHA = 7;

interface CheckListProps {
  checks: readonly Check[];
  /** The commit that was checked. */
  sha?: string;
}

/** All checks in one line, which unfolds. */
export function CheckList({ checks, sha }: CheckListProps) {
  const styles = useStyles();
  // Starts folded, and is forgotten when the list unmounts.
  const [isOpen, setIsOpen] = useState(false);
  // The summary is also what a screen reader hears, as the ring hides itself from accessibility.
  // Two passed and one failed read as “2 passed, 1 failed” when a passed check comes first.
  const { arcs, summary } = checkSegments(checks);
  return (
    <GlassSurface radius={radius.panel} style={styles.card}>
      <Pressable
        role="button"
        aria-label={`Checks, ${summary}`}
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        style={styles.head}
      >
        <CheckRing arcs={arcs} />
        <View style={styles.words}>
          <Text style={styles.title}>{`Checks · ${checks.length}`}</Text>
          <Text style={styles.small}>{summary}</Text>
        </View>
        {sha && <Text style={styles.small}>{sha.slice(0, SHORT_SHA)}</Text>}
        <DisclosureChevron open={isOpen} />
      </Pressable>
      <Collapsible open={isOpen}>
        <CheckRows checks={checks} />
      </Collapsible>
    </GlassSurface>
  );
}

const useStyles = createThemedStyles((colors) => ({
  card: { overflow: 'hidden' },
  head: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 10 },
  words: { flex: 1, minWidth: 0 },
  title: { ...typography.label, color: colors.foreground },
  small: { ...typography.footnote, color: colors.foregroundSoft },
}));
