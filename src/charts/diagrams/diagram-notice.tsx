import IconAlertCircle from '@tabler/icons-react-native/IconAlertCircleFilled';
import { Text, View } from 'react-native';

import { PillButton } from '@/controls/pill-button';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';

import { DiagramSource } from './diagram-source';
import { FAILURE_WORDS, type Failure } from './drawing';
import { NOTICE_LINE, NOTICE_RULE, sourceHeight } from './source-height';

interface DiagramNoticeProps {
  reason: Failure;
  source: string;
  fontScale: number;
  onRetry: () => void;
}

/** Stands in for a diagram that couldn't be drawn, over its text. */
export function DiagramNotice({ reason, source, fontScale, onRetry }: DiagramNoticeProps) {
  const styles = useStyles();
  const height = sourceHeight(source, fontScale);
  return (
    <>
      <View style={styles.line}>
        <Icon sf="exclamationmark.circle.fill" fallback={IconAlertCircle} size={16} ink="foregroundMuted" />
        <Text numberOfLines={1} maxFontSizeMultiplier={1.3} style={styles.words}>
          {FAILURE_WORDS[reason]}
        </Text>
        {reason !== 'syntax' && <PillButton label="Try again" onPress={onRetry} />}
      </View>
      {height > 0 && (
        <>
          <View style={styles.rule} />
          <DiagramSource source={source} height={height} />
        </>
      )}
    </>
  );
}

const useStyles = createThemedStyles((colors) => ({
  line: { height: NOTICE_LINE, paddingLeft: 12, paddingRight: 8, flexDirection: 'row', alignItems: 'center', gap: 8 },
  words: { flex: 1, fontSize: 13, lineHeight: 18, color: colors.foregroundMuted },
  rule: { height: NOTICE_RULE, backgroundColor: colors.hairline },
}));
