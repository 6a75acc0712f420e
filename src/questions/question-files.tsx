import { StyleSheet, Text, View } from 'react-native';

import type { AttachSource } from '@/attachments/attach-from';
import { AttachmentTile } from '@/attachments/attachment-tile';
import type { DraftAttachment } from '@/attachments/draft-attachment';
import type { Notice } from '@/attachments/notice';
import { useAnnounced } from '@/controls/form/announced';
import { PillButton } from '@/controls/pill-button';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

interface Props {
  files: readonly DraftAttachment[];
  notice: Notice | null;
  onPick: (source: AttachSource) => void;
  onRemove: (id: string) => void;
  onRetry: (id: string) => void;
}

const SOURCES = [
  ['Photos', 'photos'],
  ['Camera', 'camera'],
  ['Files', 'files'],
] as const;

/** Pictures here have no names to speak of them by. */
const noMention = () => {};

/** The files that answer a question. */
export function QuestionFiles({ files, notice, onPick, onRemove, onRetry }: Props) {
  const styles = useStyles();
  useAnnounced(notice?.message, 'urgent');
  return (
    <View style={row.files}>
      {files.length > 0 && (
        <View style={row.wrapping}>
          {files.map((file) => (
            <AttachmentTile key={file.id} attachment={file} onMention={noMention} onRemove={onRemove} onRetry={onRetry} />
          ))}
        </View>
      )}
      <View style={row.wrapping}>
        {SOURCES.map(([label, source]) => (
          <PillButton key={source} label={label} onPress={() => onPick(source)} />
        ))}
      </View>
      {notice && <Text style={styles.notice}>{notice.message}</Text>}
    </View>
  );
}

const row = StyleSheet.create({
  files: { gap: spacing.md },
  wrapping: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});

const useStyles = createThemedStyles((colors) => ({
  notice: { ...typography.footnote, color: colors.foregroundMuted },
}));
