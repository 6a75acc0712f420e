import IconStack2Filled from '@tabler/icons-react-native/IconStack2Filled';
import { memo, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Collapsible } from '@/controls/collapsible';
import { GlassSurface } from '@/controls/glass-surface';
import { OPEN_CARD_MAX_WIDTH } from '@/controls/open-card';
import { DisclosureChevron } from '@/controls/step/disclosure-chevron';
import { tap } from '@/foundation/haptics';
import { Icon } from '@/foundation/icon';
import { useSteadyCallback } from '@/platform/steady-callback';
import { createThemedStyles } from '@/foundation/theme/theme';

import { groupSummary, type Bucket } from './buckets';
import type { SessionPhase } from './code-session-card';
import { pickCodeTarget, useCodeTarget } from './code-target';
import { SESSION_CARD_RADIUS } from './session-card';
import { SessionGroupRow } from './session-group-row';
import { SESSION_TEXT_SCALE } from './session-pieces';
import { useCodeSessions } from './use-code-sessions';

interface Props {
  phases: readonly SessionPhase[];
  /** Without a thread, as in a call, a row opens its session instead of choosing it for the next message. */
  threadId: string | null;
}

/** Several code sessions of a reply in one card. */
export const CodeSessionGroup = memo(function CodeSessionGroup({ phases, threadId }: Props) {
  const styles = useStyles();
  const sessions = useCodeSessions(phases.flatMap(({ taskId }) => taskId ?? []));
  const target = useCodeTarget(threadId);
  const [expanded, setExpanded] = useState(true);
  const pick = useSteadyCallback((taskId: string, label: string) => {
    if (threadId !== null) pickCodeTarget(threadId, taskId, label);
  });

  const sessionOf = ({ taskId }: SessionPhase) => (taskId === undefined ? null : sessions.get(taskId));
  const { title, parts } = groupSummary(phases.map((phase) => sessionOf(phase)?.state));

  return (
    <View style={styles.group}>
      <GlassSurface radius={SESSION_CARD_RADIUS} style={StyleSheet.absoluteFill} />
      <Pressable
        role="button"
        aria-expanded={expanded}
        aria-label={[title, ...parts.map(({ words }) => words)].join(' · ')}
        onPress={() => {
          tap();
          setExpanded(!expanded);
        }}
        style={styles.head}
      >
        <Icon sf="square.stack.3d.up.fill" fallback={IconStack2Filled} size={16} ink="foregroundSoft" />
        <Text numberOfLines={1} maxFontSizeMultiplier={SESSION_TEXT_SCALE} style={styles.summary}>
          <Text style={styles.title}>{title}</Text>
          {parts.map(({ bucket, words }) => (
            <Text key={bucket}>
              {' · '}
              <Text style={bucketStyle(styles, bucket)}>{words}</Text>
            </Text>
          ))}
        </Text>
        <DisclosureChevron open={expanded} initiallyOpen />
      </Pressable>
      <Collapsible open={expanded}>
        <View style={styles.rows}>
          {phases.map((phase, index) => (
            <SessionGroupRow
              key={phase.taskId ?? index}
              phase={phase}
              session={sessionOf(phase)}
              targeted={phase.taskId !== undefined && phase.taskId === target?.taskId}
              onTarget={threadId === null ? undefined : pick}
            />
          ))}
        </View>
      </Collapsible>
    </View>
  );
});

const bucketStyle = (styles: ReturnType<typeof useStyles>, bucket: Bucket) =>
  bucket === 'needs' ? styles.needs : bucket === 'failed' ? styles.failed : undefined;

const useStyles = createThemedStyles((colors) => ({
  group: { width: '100%', maxWidth: OPEN_CARD_MAX_WIDTH },
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 14 },
  summary: { flex: 1, fontSize: 14, lineHeight: 20, color: colors.foregroundMuted },
  title: { fontWeight: '500', color: colors.foreground },
  needs: { fontWeight: '600', color: colors.foreground },
  failed: { color: colors.danger },
  rows: { paddingHorizontal: 6, paddingBottom: 6 },
}));
