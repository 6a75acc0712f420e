import { useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { LayoutAnimationConfig } from 'react-native-reanimated';

import { AttachmentTile } from '@/attachments/attachment-tile';
import type { DraftAttachment } from '@/attachments/draft-attachment';
import { FitHeight } from '@/controls/fit-height';
import { SideScroll } from '@/controls/side-scroll';
import { useLingeringValue } from '@/controls/use-lingering';
import { spacing } from '@/foundation/theme/tokens';

import { LEAVE_MS, TRAY_INSET } from './metrics';

interface TileProps {
  onMention: (name: string) => void;
  onRemove: (id: string) => void;
  onRetry: (id: string) => void;
  /** Told each tile's view as it comes, and null as it goes. */
  onTileView: (id: string, view: View | null) => void;
}

interface Props extends TileProps {
  attachments: readonly DraftAttachment[];
  /** By attachment id, the names by which the text can speak of pictures. */
  imageNames: ReadonlyMap<string, string>;
  onTarget: (height: number) => void;
  /** The tiles have left with their message. */
  flown: boolean;
}

/** The files that go with the message. */
export function AttachmentTray({ attachments, imageNames, onTarget, flown, ...tile }: Props) {
  const isOpen = attachments.length > 0;
  const lingering = useLingeringValue(isOpen ? attachments : null, LEAVE_MS);
  const shown = isOpen || !flown ? lingering : null;
  return (
    <FitHeight open={isOpen} onTarget={onTarget}>
      {shown && (
        <LayoutAnimationConfig skipExiting>
          <View aria-hidden={!isOpen} style={!isOpen && styles.untouchable}>
            <SideScroll keepsKeyboard style={styles.row}>
              {shown.map((attachment) => (
                <Tile key={attachment.id} attachment={attachment} imageName={imageNames.get(attachment.id)} {...tile} />
              ))}
            </SideScroll>
          </View>
        </LayoutAnimationConfig>
      )}
    </FitHeight>
  );
}

function Tile({ attachment, onTileView, ...tile }: TileProps & { attachment: DraftAttachment; imageName?: string }) {
  const { id } = attachment;
  const tell = useCallback((view: View | null) => onTileView(id, view), [id, onTileView]);
  return (
    <View ref={tell} collapsable={false}>
      <AttachmentTile attachment={attachment} {...tile} />
    </View>
  );
}

const styles = StyleSheet.create({
  untouchable: { pointerEvents: 'none' },
  row: { gap: spacing.sm, padding: TRAY_INSET, paddingBottom: spacing.xs, userSelect: 'none' },
});
