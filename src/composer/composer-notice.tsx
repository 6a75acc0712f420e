import IconAlertCircleFilled from '@tabler/icons-react-native/IconAlertCircleFilled';
import IconClipboardText from '@tabler/icons-react-native/IconClipboardText';
import IconGauge from '@tabler/icons-react-native/IconGauge';
import { Pressable, Text, View } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import type { Notice } from '@/attachments/notice';
import { FitHeight } from '@/controls/fit-height';
import { useLingeringValue } from '@/controls/use-lingering';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { links } from '@/platform/links';
import { keepsFieldFocus } from '@/platform/small-differences';

import { CloseButton } from './close-button';
import { LEAVE_MS, TRAY_INSET } from './metrics';

interface LineProps {
  notice: Notice;
  onDismiss: () => void;
  onUpgrade: (reason: string) => void;
}

interface Props extends Omit<LineProps, 'notice'> {
  notice: Notice | null;
  onTarget: (height: number) => void;
}

/** Opens above the field while there is something to tell. */
export function ComposerNotice({ notice, onTarget, ...line }: Props) {
  const shown = useLingeringValue(notice, LEAVE_MS);
  return (
    <FitHeight open={notice !== null} onTarget={onTarget}>
      {shown && <NoticeLine {...line} notice={shown} />}
    </FitHeight>
  );
}

export function NoticeLine({ notice: { message, action, choices, upgradeReason, tone }, onDismiss, onUpgrade }: LineProps) {
  const styles = useStyles();
  useAnnounced(message, tone ? 'calm' : 'urgent');
  const openSettings = () => {
    void links.openAppSettings();
    onDismiss();
  };
  const upgrade = () => {
    onUpgrade(upgradeReason ?? 'general');
    onDismiss();
  };
  return (
    <View {...keepsFieldFocus} style={styles.line}>
      <View style={styles.mark}>
        {tone === 'offer' ? (
          <Icon sf="doc.on.clipboard" fallback={IconClipboardText} size={16} ink="foregroundMuted" />
        ) : tone === 'limit' ? (
          <Icon sf="gauge.with.dots.needle.67percent" fallback={IconGauge} size={16} ink="foregroundMuted" />
        ) : (
          <Icon sf="exclamationmark.circle.fill" fallback={IconAlertCircleFilled} size={16} ink="danger" />
        )}
      </View>
      <View style={styles.words}>
        <Text style={styles.message}>{message}</Text>
        {action === 'settings' && links.hasAppSettings && <Action label="Open Settings" onPress={openSettings} />}
        {action === 'upgrade' && <Action label="Upgrade" onPress={upgrade} />}
        {choices && (
          <View style={styles.choices}>
            {choices.map(({ label, onPress }) => (
              <Action
                key={label}
                label={label}
                onPress={() => {
                  onDismiss();
                  onPress();
                }}
              />
            ))}
          </View>
        )}
      </View>
      <CloseButton label="Dismiss" reach={13} onPress={onDismiss} />
    </View>
  );
}

function Action({ label, onPress }: { label: string; onPress: () => void }) {
  const styles = useStyles();
  return (
    <Pressable role="button" onPress={onPress} style={({ pressed }) => [styles.action, pressed && styles.pressed]}>
      <Text style={styles.actionWords}>{label}</Text>
    </Pressable>
  );
}

const useStyles = createThemedStyles((colors) => ({
  line: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: spacing.sm,
    paddingTop: 12,
    paddingLeft: TRAY_INSET + spacing.xs,
    paddingRight: spacing.sm,
  },
  mark: { marginTop: 1 },
  words: { flex: 1, alignItems: 'flex-start' },
  message: { ...typography.footnote, color: colors.foregroundSoft },
  choices: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.lg, rowGap: spacing.sm, marginTop: 6 },
  action: { padding: 10, margin: -10 },
  actionWords: { ...typography.footnote, fontWeight: '600', color: colors.foreground },
  pressed: { opacity: 0.5 },
}));
