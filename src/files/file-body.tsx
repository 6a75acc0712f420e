import { useMemo, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { useSheetFoot } from '@/controls/sheet/sheet-foot';
import { fileKind } from '@/foundation/file-kinds/describe-file';
import { PROBLEM_WORDS } from '@/foundation/file-kinds/problem-words';
import { recordIn } from '@/foundation/readers';
import { useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { FetchesContext } from '@/media/fetches';
import { Picture } from '@/media/picture';
import { pageAddress } from '@/platform/page-address';
import { LongProse } from '@/prose/long-prose';
import type { FileView } from '@/readers/preview';

import type { ViewerFile } from './file-viewer';
import { FrameNotice } from './frame-notice';
import { inBrowser, outOfApp } from './out-of-app';
import { PAGE_PADDING } from './page-measures';
import { ReloadingPage } from './reloading-page';
import { useFileShown } from './use-file-shown';
import { usePressedLinks } from './visuals/use-pressed-links';

interface Props {
  file: ViewerFile;
  /** The sheet has come in. Nothing is read before. */
  landed: boolean;
}

/** What a file holds, or why it can't be shown. */
export function FileBody({ file, landed }: Props) {
  const bottom = useSheetFoot();
  const { reading, retry } = useFileShown(file, landed, bottom);
  // Every browser shows PDFs by itself.
  const elsewhere = fileKind(file) === 'pdf' ? inBrowser(file.url) : outOfApp(file);
  switch (reading.status) {
    case 'ready':
      return <Shown file={file} shown={reading.shown} bottom={bottom} elsewhere={elsewhere} />;
    case 'failed':
      return <FrameNotice title="Couldn’t load this file." action={{ label: 'Try again', onPress: retry }} />;
    case 'problem':
      return <FrameNotice title={PROBLEM_WORDS[reading.code]} action={elsewhere} />;
    case 'loading':
      return <Waiting label="Loading" />;
  }
}

export function Waiting({ label }: { label: string }) {
  const { foregroundMuted } = useColors();
  return (
    <View style={styles.waiting}>
      <ActivityIndicator color={foregroundMuted} accessibilityLabel={label} />
    </View>
  );
}

interface ShownProps {
  file: ViewerFile;
  shown: FileView;
  bottom: number;
  elsewhere: { label: string; onPress: () => void };
}

function Shown({ file, shown, bottom, elsewhere }: ShownProps) {
  const [brokenUrl, setBrokenUrl] = useState<string | null>(null);
  switch (shown.view) {
    case 'prose':
      return (
        <FetchesContext value={false}>
          <LongProse
            text={shown.markdown}
            bottom={bottom}
            contentStyle={[styles.prose, { paddingBottom: bottom + 24 }]}
            footer={shown.clipped ? <Clipped /> : null}
          />
        </FetchesContext>
      );
    case 'frame':
      return <Framed name={file.name} page={shown.page} messageKey={shown.key} />;
    case 'address':
      return (
        <View style={[styles.fill, { paddingBottom: bottom }]}>
          <ReloadingPage name={file.name} uri={shown.url} />
        </View>
      );
    case 'picture':
      if (brokenUrl === shown.url) return <FrameNotice title="This picture can’t be shown here." action={elsewhere} />;
      return (
        <View style={[styles.fill, { paddingBottom: bottom }]}>
          <Picture
            uri={shown.url}
            contentFit="contain"
            accessibilityLabel={file.name}
            onError={() => setBrokenUrl(shown.url)}
            style={styles.picture}
          />
        </View>
      );
  }
}

function Framed({ name, page, messageKey }: { name: string; page: string; messageKey: string }) {
  const uri = useMemo(() => pageAddress(page), [page]);
  const { openPressed, noteTouch } = usePressedLinks();
  const hear = (message: string) => {
    if (!message.startsWith(messageKey)) return;
    const { href, pressed } = recordIn(message.slice(messageKey.length)) ?? {};
    if (typeof href === 'string') openPressed(href, typeof pressed === 'boolean' ? pressed : null);
  };
  return (
    <View style={styles.fill} onTouchStart={noteTouch}>
      <ReloadingPage name={name} uri={uri} onMessage={hear} />
    </View>
  );
}

function Clipped() {
  const { foregroundMuted } = useColors();
  return <Text style={[styles.clipped, { color: foregroundMuted }]}>This is the start of the file.</Text>;
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  waiting: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  prose: { paddingTop: PAGE_PADDING.top, paddingHorizontal: PAGE_PADDING.side - 4 },
  clipped: { ...typography.footnote, marginTop: 24 },
  picture: { flex: 1, margin: 16 },
});
