import IconClockFilled from '@tabler/icons-react-native/IconClockFilled';
import IconCornerDownRight from '@tabler/icons-react-native/IconCornerDownRight';
import { Text, View } from 'react-native';

import { FitHeight } from '@/controls/fit-height';
import { useLingeringValue } from '@/controls/use-lingering';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import type { WaitingMessage } from '@/thread-data/while-replying';

import { CloseButton } from './close-button';
import { LEAVE_MS, TRAY_INSET } from './metrics';

type Row = Pick<WaitingMessage, 'id' | 'content' | 'steer' | 'sender' | 'isUnsent'> & { attachments?: readonly unknown[] };

interface Props {
  waiting: readonly Row[];
  onRemove: (id: string) => void;
  onTarget: (height: number) => void;
}

/** What was sent while a reply is written, until the reply takes it up. */
export function WaitingMessages({ waiting, onRemove, onTarget }: Props) {
  const styles = useStyles();
  const isOpen = waiting.length > 0;
  const rows = useLingeringValue(isOpen ? waiting : null, LEAVE_MS);
  return (
    <FitHeight open={isOpen} onTarget={onTarget}>
      {rows && (
        <View style={styles.rows}>
          {rows.map((row) => (
            <WaitingRow key={row.id} row={row} onRemove={() => onRemove(row.id)} />
          ))}
        </View>
      )}
    </FitHeight>
  );
}

function WaitingRow({ row, onRemove }: { row: Row; onRemove: () => void }) {
  const styles = useStyles();
  const { status, words } = describeWaiting(row);
  return (
    <View
      accessible
      role="group"
      aria-label={`${status}: ${words}`}
      accessibilityActions={[{ name: 'remove', label: 'Remove' }]}
      onAccessibilityAction={({ nativeEvent }) => {
        if (nativeEvent.actionName === 'remove') onRemove();
      }}
      style={styles.row}
    >
      {row.steer ? (
        <Icon sf="arrow.turn.down.right" fallback={IconCornerDownRight} size={14} weight="semibold" ink="foregroundMuted" />
      ) : (
        <Icon sf="clock.fill" fallback={IconClockFilled} size={14} ink="foregroundMuted" />
      )}
      <Text style={styles.status}>{status}</Text>
      <Text numberOfLines={1} style={styles.words}>
        {words}
      </Text>
      <CloseButton label="Remove" onPress={onRemove} />
    </View>
  );
}

function describeWaiting({ content, attachments = [], steer, sender, isUnsent }: Omit<Row, 'id'>) {
  const way = isUnsent ? 'Not sent yet' : steer ? 'Steering' : 'Queued';
  const files = attachments.length === 1 ? '1 file' : `${attachments.length} files`;
  return { status: sender ? `${sender} · ${way}` : way, words: content.trim() || files };
}

const useStyles = createThemedStyles((colors) => ({
  rows: { paddingTop: TRAY_INSET + 2, gap: spacing.xs },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingLeft: TRAY_INSET + spacing.xs,
    paddingRight: spacing.sm,
  },
  status: { ...typography.footnote, fontWeight: '600', color: colors.foregroundMuted },
  words: { ...typography.footnote, flex: 1, color: colors.foregroundSoft },
}));
