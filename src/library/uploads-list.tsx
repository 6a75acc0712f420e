import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { openScreen } from '@/app-state/screens';
import { useColors } from '@/foundation/theme/theme';
import { Button } from '@/kit/button';
import {
  accessibilityLabel,
  buttonStyle,
  controlSize,
  font,
  foregroundStyle,
  frame,
  lineLimit,
  padding,
  progressViewStyle,
} from '@/kit/modifiers';
import { ProgressView } from '@/kit/progress-view';
import { HStack, VStack } from '@/kit/stacks';
import { Text } from '@/kit/text';
import { MiddleText } from '@/platform/middle-text';

import { GUTTER } from './layout';
import { dismissUpload, UPLOAD_FAILED, useLibraryUploads, type LibraryUpload } from './uploads';

const WIDE = frame({ maxWidth: Infinity, alignment: 'leading' });
const LIST = [WIDE, padding({ horizontal: GUTTER, top: 12 })];
const STATE = font({ textStyle: 'subheadline' });
const SMALL = [buttonStyle('bordered'), controlSize('small')];

/** The files on their way into the library, or into one of its folders. */
export function UploadsList({ folderId }: { folderId?: string }) {
  const uploads = useLibraryUploads();
  const shown = folderId === undefined ? uploads : uploads.filter((upload) => upload.folderId === folderId);
  if (shown.length === 0) return null;
  return (
    <VStack alignment="leading" spacing={10} modifiers={LIST}>
      {shown.map((upload) => (
        <UploadRow key={upload.id} upload={upload} />
      ))}
    </VStack>
  );
}

const UploadRow = memo(function UploadRow({ upload }: { upload: LibraryUpload }) {
  const { foreground, foregroundMuted } = useColors();
  const { name, status, progress } = upload;
  return (
    <VStack alignment="leading" spacing={6} modifiers={[WIDE]}>
      <HStack spacing={8} modifiers={[WIDE]}>
        <View style={styles.name}>
          <MiddleText style={[styles.words, { color: foreground }]}>{name}</MiddleText>
        </View>
        {status !== 'failed' && (
          <Text modifiers={[STATE, foregroundStyle(foregroundMuted), lineLimit(1)]}>
            {status === 'waiting' ? 'Waiting' : 'Uploading'}
          </Text>
        )}
      </HStack>
      {status === 'failed' ? (
        <Failure upload={upload} />
      ) : (
        <ProgressView
          value={status === 'waiting' ? 0 : progress}
          modifiers={[progressViewStyle('linear'), accessibilityLabel(`Uploading ${name}`)]}
        />
      )}
    </VStack>
  );
});

function Failure({ upload: { id, error = UPLOAD_FAILED, storageFull } }: { upload: LibraryUpload }) {
  const { danger } = useColors();
  return (
    <>
      <Text modifiers={[STATE, foregroundStyle(danger), WIDE]}>{error}</Text>
      <HStack spacing={10}>
        {storageFull && (
          <Button label="See plans" onPress={() => openScreen('upgrade', { reason: 'storage_full' })} modifiers={SMALL} />
        )}
        <Button label="Dismiss" onPress={() => dismissUpload(id)} modifiers={SMALL} />
      </HStack>
    </>
  );
}

const styles = StyleSheet.create({
  name: { flex: 1, minWidth: 0 },
  words: { fontSize: 15, lineHeight: 20, fontWeight: '500' },
});
