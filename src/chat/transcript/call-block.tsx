import IconPhoneFilled from '@tabler/icons-react-native/IconPhoneFilled';
import { memo } from 'react';
import { Text, View } from 'react-native';

import { ICON_BUTTON, ICON_GLYPH } from '@/controls/icon-button';
import { Icon } from '@/foundation/icon';
import { PROSE_SCALE } from '@/foundation/theme/text-scale';
import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import type { ChatMessage } from '@/message/message';
import { BUBBLE_LEAD, BUBBLE_PAD_X, BUBBLE_PAD_Y, BUBBLE_RADIUS, BUBBLE_TEXT, SMALL_WORDS_SCALE } from '@/reply/bubble';
import type { DrawnRow } from '@/thread-data/merge-rows';

import { callTranscript, sameLines } from './call-items';
import { CopyButton } from './copy-button';
import { RowBoundary } from './row-boundary';

interface Props {
  rows: readonly DrawnRow[];
  length?: string;
}

/** What was said in a stretch of a voice call. */
export const CallBlock = memo(
  function CallBlock({ rows, length }: Props) {
    const styles = useStyles();
    return (
      <RowBoundary>
        <View style={styles.block}>
          {length !== undefined && <CallHeader length={length} />}
          {rows.map(({ key, message }) => (
            <CallLine key={key} message={message} />
          ))}
          <View style={styles.actions}>
            <CopyButton getText={() => callTranscript(rows)} />
          </View>
        </View>
      </RowBoundary>
    );
  },
  (before, after) => before.length === after.length && sameLines(before.rows, after.rows),
);

function CallHeader({ length }: { length: string }) {
  const styles = useStyles();
  return (
    <View accessible role="heading" aria-label={`Voice call, ${length}`} style={styles.header}>
      <Icon sf="phone.fill" fallback={IconPhoneFilled} size={13} ink="foregroundMuted" />
      <Text numberOfLines={1} maxFontSizeMultiplier={SMALL_WORDS_SCALE} style={styles.length}>
        Voice call · {length}
      </Text>
    </View>
  );
}

const CallLine = memo(function CallLine({ message }: { message: ChatMessage }) {
  const styles = useStyles();
  const halo = useTextHalo();
  const words = message.content.trim();
  if (!words) return null;
  const text = (
    <Text maxFontSizeMultiplier={PROSE_SCALE} style={[styles.words, halo]}>
      {words}
    </Text>
  );
  if (message.role !== 'user') return text;
  return (
    <View style={styles.own}>
      <View style={styles.bubble}>{text}</View>
    </View>
  );
});

const useStyles = createThemedStyles((colors) => ({
  block: { gap: spacing.sm },
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs + 2 },
  length: { ...typography.footnote, flexShrink: 1, color: colors.foregroundMuted },
  words: { ...BUBBLE_TEXT, color: colors.foreground },
  own: { alignItems: 'flex-end', marginLeft: BUBBLE_LEAD },
  bubble: {
    maxWidth: '100%',
    paddingHorizontal: BUBBLE_PAD_X,
    paddingVertical: BUBBLE_PAD_Y,
    borderRadius: BUBBLE_RADIUS,
    borderCurve: 'continuous',
    backgroundColor: colors.bubble,
  },
  actions: { flexDirection: 'row', minHeight: ICON_BUTTON, marginLeft: -(ICON_BUTTON - ICON_GLYPH) / 2 },
}));
