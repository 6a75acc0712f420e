import IconClock from '@tabler/icons-react-native/IconClock';
import IconDots from '@tabler/icons-react-native/IconDots';
import { memo, useState } from 'react';
import { Text, View } from 'react-native';

import { Collapsible } from '@/controls/collapsible';
import { useAnnounced } from '@/controls/form/announced';
import { GlassIconButton } from '@/controls/glass-icon-button';
import { GlassWord } from '@/controls/glass-word';
import { Surface } from '@/controls/surface';
import { Icon, type IconPair } from '@/foundation/icon';
import { useStillPress } from '@/foundation/still-press';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { command } from '@/message/steps/command';
import { file } from '@/message/steps/file';
import { fileChange } from '@/message/steps/file-change';
import { mcp } from '@/message/steps/mcp';
import { keepsFieldFocus } from '@/platform/small-differences';

import type { Decision } from '../sessions/code-tasks-api';
import { CommandWords, PlainDetail } from './command-words';
import { useActionSheet } from './use-action-sheet';

export type ApprovalKind = 'command' | 'fileRead' | 'fileChange' | 'app';

/** What a session wants to be allowed. */
export interface Approval {
  kind: ApprovalKind;
  /** The command or the path. It may be empty. */
  detail: string;
  reason?: string;
  app?: string;
  answered: boolean;
}

const KINDS: Record<ApprovalKind, { glyph: IconPair; question: string }> = {
  command: { glyph: command.glyph, question: 'Run this command?' },
  fileRead: { glyph: file.glyph, question: 'Read this file?' },
  fileChange: { glyph: fileChange.glyph, question: 'Make this change?' },
  app: { glyph: mcp.glyph, question: 'Allow this request?' },
};

const MORE = { sf: 'ellipsis', fallback: IconDots } as const;
const FOR_SESSION = { sf: 'clock', fallback: IconClock } as const;

interface Props {
  approval: Approval;
  answerable: boolean;
  answer: (decision: Decision) => void;
}

/** Asks whether a session may do something, and folds away with the answer. */
export const ApprovalCard = memo(function ApprovalCard({ approval, answerable, answer }: Props) {
  const styles = useStyles();
  const { show, sheet } = useActionSheet();
  const { kind, detail, reason, app } = approval;
  const isOpen = !approval.answered;
  const [wasAnswered] = useState(!isOpen);
  // Nobody allows a command that has only just come under their finger.
  const { view, isStill, ifStill } = useStillPress();
  const question = kind === 'app' && app ? `Allow ${app}?` : KINDS[kind].question;
  useAnnounced(isOpen ? [question, detail, reason].filter(Boolean).join('\n') : null, 'urgent');
  if (wasAnswered) return null;

  const wanted = detail !== '' && (kind === 'command' ? <CommandWords command={detail} /> : <PlainDetail>{detail}</PlainDetail>);
  const decide = (decision: Decision) => {
    if (isOpen && answerable) answer(decision);
  };
  const showMore = () =>
    show({
      title: question,
      about: wanted,
      items: [
        { key: 'session', label: 'Allow for this session', ...FOR_SESSION, onPress: () => decide('acceptForSession') },
      ],
    });

  return (
    <Collapsible open={isOpen}>
      <Surface style={styles.card}>
        <View style={styles.words}>
          <View style={styles.head}>
            <Icon {...KINDS[kind].glyph} size={15} ink="foreground" />
            <Text style={styles.question}>{question}</Text>
          </View>
          {wanted}
          {reason && (
            <Text numberOfLines={1} style={styles.reason}>
              {reason}
            </Text>
          )}
        </View>
        <View ref={view} {...keepsFieldFocus} style={[styles.foot, !isStill && styles.untouchable]}>
          {answerable && <GlassIconButton {...MORE} size={36} label="More approval options" onPress={() => ifStill(showMore)} />}
          <GlassWord label="Decline" disabled={!answerable} onPress={() => ifStill(() => decide('decline'))} />
          <GlassWord lit label="Approve" disabled={!answerable} onPress={() => ifStill(() => decide('accept'))} />
        </View>
      </Surface>
      {sheet}
    </Collapsible>
  );
});

const useStyles = createThemedStyles((colors) => ({
  card: { width: '100%', maxWidth: 480, padding: 14, gap: 12, borderRadius: 20 },
  words: { gap: 8 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  question: { ...typography.callout, flexShrink: 1, fontWeight: '600', color: colors.foreground },
  reason: { ...typography.footnote, color: colors.foregroundMuted },
  foot: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 8 },
  untouchable: { pointerEvents: 'none' },
}));
