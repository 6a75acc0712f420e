import { useEffect, useState } from 'react';

import { NativeSheet } from '@/controls/sheet/native-sheet';
import { useLanded } from '@/controls/use-landed';
import { describeConvexError } from '@/foundation/backend/errors';
import { describeFile } from '@/foundation/file-kinds/describe-file';
import { formatSize } from '@/foundation/file-kinds/format-size';
import { ImageViewerHost } from '@/media/viewer/image-viewer-host';
import { PageSheet } from '@/platform/page-sheet';

import { FileBody, Waiting } from './file-body';
import type { FileRequest, ViewerFile } from './file-viewer';
import { FrameNotice } from './frame-notice';
import { fileActions } from './out-of-app';

const LANDING_MS = 800;

interface Props {
  file: FileRequest;
  visible: boolean;
  onClose: () => void;
}

/** Shows one file: its name, what can be done with it, and what it holds. */
export function FileSheet({ file, visible, onClose }: Props) {
  const { known, error, retry } = useKnownFile(file, visible);
  const { landed, land } = useLanded(LANDING_MS, visible);

  return (
    <PageSheet visible={visible} onClose={onClose} onShow={land}>
      <NativeSheet
        title={file.name}
        detail={known ? `${describeFile(known).label} · ${formatSize(known.size)}` : 'Dovra Code'}
        actions={known ? fileActions(known) : []}
        onClose={onClose}
      >
        {known ? (
          <FileBody file={known} landed={landed} />
        ) : error !== undefined ? (
          <FrameNotice title={error} action={{ label: 'Try again', onPress: retry }} />
        ) : (
          <Waiting label="Opening file" />
        )}
      </NativeSheet>
      <ImageViewerHost />
    </PageSheet>
  );
}

/** The file itself, which may have to be fetched first. */
function useKnownFile(request: FileRequest, visible: boolean) {
  const [outcome, setOutcome] = useState<{ request: FileRequest; file?: ViewerFile; error?: string } | null>(null);
  const [attempt, setAttempt] = useState(0);

  useEffect(() => {
    if (!visible || !('load' in request)) return;
    let isWanted = true;
    const end = (result: { file: ViewerFile } | { error: string }) => {
      if (isWanted) setOutcome({ request, ...result });
    };
    request.load().then(
      (file) => end({ file }),
      (error: unknown) => end({ error: describeConvexError(error) }),
    );
    return () => {
      isWanted = false;
    };
  }, [request, visible, attempt]);

  const current = outcome?.request === request ? outcome : null;
  return {
    known: 'load' in request ? current?.file : request,
    error: current?.error,
    retry() {
      setOutcome(null);
      setAttempt((count) => count + 1);
    },
  };
}
