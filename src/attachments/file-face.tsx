import IconRefresh from '@tabler/icons-react-native/IconRefresh';
import { StyleSheet, Text, View } from 'react-native';

import { formatSize } from '@/foundation/file-kinds/format-size';
import { Icon } from '@/foundation/icon';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

import type { DraftAttachment } from './draft-attachment';
import { DraftProgress } from './draft-progress';
import { FileGlyph } from './file-glyph';
import { describeAttachment } from './file-types';
import { isReadingItem } from './reading-item';
import { TILE, TILE_RADIUS } from './tile-measures';

/** A file as a chip with its name. */
export function FileFace({ attachment }: { attachment: DraftAttachment }) {
  const styles = useStyles();
  const { name, status } = attachment;
  return (
    <View style={styles.face}>
      <View style={styles.glyph}>
        <Glyph attachment={attachment} />
      </View>
      <View style={styles.words}>
        <Text numberOfLines={1} maxFontSizeMultiplier={1.3} style={styles.name}>
          {name}
        </Text>
        <Text numberOfLines={1} maxFontSizeMultiplier={1.3} style={[styles.detail, status === 'error' && styles.failed]}>
          {detailOf(attachment)}
        </Text>
      </View>
    </View>
  );
}

function Glyph({ attachment }: { attachment: DraftAttachment }) {
  const { foregroundSoft, hairline } = useColors();
  switch (attachment.status) {
    case 'ready':
      return <FileGlyph kind={describeAttachment(attachment).kind} color={foregroundSoft} size={22} />;
    case 'error':
      return <Icon sf="arrow.clockwise" fallback={IconRefresh} size={18} weight="semibold" ink="danger" />;
    default:
      return <DraftProgress attachment={attachment} color={foregroundSoft} track={hairline} />;
  }
}

function detailOf(attachment: DraftAttachment): string {
  if (attachment.status === 'error') return isReadingItem(attachment) ? 'Couldn’t read' : 'Couldn’t upload';
  if (attachment.status === 'reading') return 'Reading…';
  return `${describeAttachment(attachment).label} · ${formatSize(attachment.size)}`;
}

const useStyles = createThemedStyles((colors) => ({
  face: {
    height: TILE,
    minWidth: 150,
    maxWidth: 220,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingLeft: 12,
    // The button that removes it lies there.
    paddingRight: 30,
    borderRadius: TILE_RADIUS,
    borderCurve: 'continuous',
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
  },
  glyph: { width: 22, alignItems: 'center' },
  words: { flexShrink: 1 },
  name: { ...typography.footnote, fontWeight: '600', color: colors.foreground },
  detail: { ...typography.caption, color: colors.foregroundMuted },
  failed: { color: colors.danger },
}));
