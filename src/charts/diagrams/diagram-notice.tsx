/*
 * Tells in one line why a diagram wasn't drawn, with a button to try again where that can help,
 * and shows the diagram's text below. The line, the rule and the text share out the height passed
 * in, so the card keeps its size. If there is no text to show, the line stands alone.
 */
import IconAlertCircle from '@tabler/icons-react-native/IconAlertCircleFilled';
import { Text, View } from 'react-native';

import { PillButton } from '@/controls/pill-button';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';

import { DiagramSource } from './diagram-source';
import { FAILURE_WORDS, type Failure } from './drawing';
import { shownSource } from './source-sharing';

/**
 * Fixed, because the text's height is worked out from it: of 300, the text gets 300 - 48 - 1 =
 * 251.
 */
const LINE = 48;
const RULE = 1;

interface DiagramNoticeProps {
  reason: Failure;
  source: string;
  /** That of the stage before it, so that nothing moves when a drawing fails. */
  height: number;
  /**
   * Not offered for a syntax failure, as the same text would fail again.
   */
  onRetry: () => void;
}

/** Stands in for a diagram that couldn't be drawn, over its text. */
export function DiagramNotice({ reason, source, height, onRetry }: DiagramNoticeProps) {
  const styles = useStyles();
  return (
    <>
      <View style={styles.line}>
        <Icon sf="exclamationmark.circle.fill" fallback={IconAlertCircle} size={16} ink="foregroundMuted" />
        <Text numberOfLines={1} maxFontSizeMultiplier={1.3} style={styles.words}>
          {FAILURE_WORDS[reason]}
        </Text>
        {reason !== 'syntax' && <PillButton label="Try again" onPress={onRetry} />}
      </View>
      {shownSource(source) !== '' && (
        <>
          <View style={styles.rule} />
          <DiagramSource source={source} height={height - LINE - RULE} />
        </>
      )}
    </>
  );
}

const useStyles = createThemedStyles((colors) => ({
  line: { height: LINE, paddingLeft: 12, paddingRight: 8, flexDirection: 'row', alignItems: 'center', gap: 8 },
  words: { flex: 1, fontSize: 13, lineHeight: 18, color: colors.foregroundMuted },
  rule: { height: RULE, backgroundColor: colors.hairline },
}));
