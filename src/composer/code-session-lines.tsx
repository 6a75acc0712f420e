import IconAlertCircleFilled from '@tabler/icons-react-native/IconAlertCircleFilled';
import IconCornerDownRight from '@tabler/icons-react-native/IconCornerDownRight';
import IconHelpCircleFilled from '@tabler/icons-react-native/IconHelpCircleFilled';
import { useMemo } from 'react';
import { Pressable, Text, View } from 'react-native';

import type { CodeNotice } from '@/code/sessions/code-notices';
import type { CodeSendTarget } from '@/code/sessions/code-target';
import { sessionLabel } from '@/code/sessions/session-label';
import { FitHeight } from '@/controls/fit-height';
import { useLingeringValue } from '@/controls/use-lingering';
import { tap } from '@/foundation/haptics';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { saidAs } from '@/platform/said-as';

import { CloseButton } from './close-button';
import { LEAVE_MS, TRAY_INSET } from './metrics';

interface LeadNotice {
  lead: CodeNotice;
  /** How many further sessions call for the person. */
  more: number;
}

interface Props {
  notice: LeadNotice | null;
  /** The session that the next message goes to. */
  target: CodeSendTarget | null;
  onPick: (session: CodeNotice) => void;
  onDismiss: (session: CodeNotice) => void;
  onClear: () => void;
  onTarget: (height: number) => void;
}

/** What the person's code sessions have to do with the next message. */
export function CodeSessionLines({ notice, target, onPick, onDismiss, onClear, onTarget }: Props) {
  const styles = useStyles();
  const isOpen = notice !== null || target !== null;
  const lines = useMemo(() => (isOpen ? { notice, target } : null), [isOpen, notice, target]);
  const shown = useLingeringValue(lines, LEAVE_MS);
  return (
    <FitHeight open={isOpen} onTarget={onTarget}>
      {shown && (
        <View style={styles.lines}>
          {shown.notice && <NoticeLine {...shown.notice} onPick={onPick} onDismiss={onDismiss} />}
          {shown.target && <TargetLine label={shown.target.label} onClear={onClear} />}
        </View>
      )}
    </FitHeight>
  );
}

function NoticeLine({ lead, more, onPick, onDismiss }: LeadNotice & Pick<Props, 'onPick' | 'onDismiss'>) {
  const styles = useStyles();
  const label = sessionLabel(lead);
  const hasFailed = lead.state === 'failed';
  const status = hasFailed ? 'Failed' : 'Needs you';
  return (
    <View style={styles.line}>
      <Pressable
        role="button"
        aria-label={`${label}, ${status.toLowerCase()}${more > 0 ? `, and ${more} more` : ''}`}
        accessibilityHint="Sends your next message to this session"
        onPress={() => {
          tap();
          onPick(lead);
        }}
        style={({ pressed }) => [styles.main, pressed && styles.pressed]}
      >
        {hasFailed ? (
          <Icon sf="exclamationmark.circle.fill" fallback={IconAlertCircleFilled} size={14} ink="danger" />
        ) : (
          <Icon sf="questionmark.circle.fill" fallback={IconHelpCircleFilled} size={14} ink="foreground" />
        )}
        <Text style={[styles.status, hasFailed && styles.failed]}>{status}</Text>
        <Text numberOfLines={1} style={styles.label}>
          {label}
        </Text>
        {more > 0 && <Text style={styles.more}>+{more}</Text>}
      </Pressable>
      <CloseButton label="Hide" onPress={() => onDismiss(lead)} />
    </View>
  );
}

function TargetLine({ label, onClear }: { label: string; onClear: () => void }) {
  const styles = useStyles();
  return (
    <View style={styles.line}>
      <View {...saidAs(`Sending to ${label}`)} style={styles.main}>
        <Icon sf="arrow.turn.down.right" fallback={IconCornerDownRight} size={14} weight="semibold" ink="foregroundMuted" />
        <Text style={[styles.status, styles.to]}>To</Text>
        <Text numberOfLines={1} style={[styles.label, styles.target]}>
          {label}
        </Text>
      </View>
      <CloseButton label="Send to the chat instead" onPress={onClear} />
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  lines: { paddingTop: TRAY_INSET + 2, gap: spacing.xs },
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingLeft: TRAY_INSET + spacing.xs,
    paddingRight: spacing.sm,
  },
  main: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  pressed: { opacity: 0.5 },
  status: { ...typography.footnote, flexShrink: 0, fontWeight: '600', color: colors.foreground },
  failed: { color: colors.danger },
  to: { color: colors.foregroundMuted },
  label: { ...typography.footnote, flexShrink: 1, color: colors.foregroundSoft },
  target: { color: colors.foreground },
  more: { ...typography.footnote, flexShrink: 0, fontVariant: ['tabular-nums'], color: colors.foregroundMuted },
}));
