/*
 * Puts one pull request into a sheet, reading it through the given connection. usePull holds the
 * state that the summary and the tabs share, so both see the same detail. The summary opens a tab
 * by setting it here, and the tab is then laid over the sheet until it is closed. Each detail that
 * arrives is also passed on to the caller.
 */
import IconExternalLink from '@tabler/icons-react-native/IconExternalLink';
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Notice } from '@/controls/notice';
import { NativeSheet } from '@/controls/sheet/native-sheet';
import { openLink } from '@/foundation/open-link';
import { ImageViewerHost } from '@/media/viewer/image-viewer-host';
import { PageSheet } from '@/platform/page-sheet';

import type { PullDetail } from '../records/detail';
import type { PullConnection } from '../state/pull-connection';
import type { PullTarget } from '../state/pull-target';
import { usePull, type PullState } from '../state/use-pull';
import { Summary } from './summary';
import { TabOver, type PullTab } from './tabs';

interface PullSheetProps {
  source: PullConnection;
  target: PullTarget;
  onClose: () => void;
  /** Told what the host says of it, each time that this has changed. */
  onRead: (detail: PullDetail) => void;
  /** False while it slides away. */
  visible?: boolean;
}

/** A pull request, read from the person's computer: its summary, and over that its comments or its files. */
export function PullSheet({ source, target, onClose, onRead, visible = true }: PullSheetProps) {
  const pull = usePull(source, target.ref);
  // Undefined means that the summary is uncovered.
  const [tab, setTab] = useState<PullTab>();
  // One function for the life of the sheet, so the tab isn't handed a new one on each render.
  const closeTab = useCallback(() => setTab(undefined), []);
  const { detail } = pull;
  // Runs again if onRead itself changes, so callers should pass a stable function.
  useEffect(() => {
    if (detail) onRead(detail);
  }, [detail, onRead]);
  // The address from the detail wins, and the target's serves until that has been read or if it is
  // empty. With neither, the browser action is left out.
  const link = detail?.url || target.url;
  const inBrowser = {
    key: 'host',
    label: 'Open in browser',
    sf: 'arrow.up.right.square' as const,
    fallback: IconExternalLink,
    onPress: () => openLink(link),
  };
  return (
    <PageSheet visible={visible} onClose={onClose}>
      <NativeSheet
        title={`#${target.ref.number}`}
        detail={target.ref.repository}
        actions={link ? [inBrowser] : []}
        onClose={onClose}
      >
        <Body pull={pull} open={setTab} />
      </NativeSheet>
      <ImageViewerHost />
      {tab && detail && (
        <TabOver tab={tab} source={source} target={target} pull={pull} detail={detail} onClose={closeTab} />
      )}
    </PageSheet>
  );
}

/**
 * Once a detail is there it stays on show, even through an error or a refresh. Without one, the
 * notice holds back the error while a retry is under way, so an old failure isn't shown beside a
 * new attempt.
 */
function Body({ pull, open }: { pull: PullState; open: (tab: PullTab) => void }) {
  // Keeps the content clear of the system's inset at the bottom edge.
  const { bottom } = useSafeAreaInsets();
  const { detail, error, refreshing, refresh } = pull;
  return (
    <View style={[styles.body, { paddingBottom: bottom }]}>
      {detail ? <Summary pull={pull} detail={detail} open={open} /> : <Notice text={refreshing ? undefined : error} retry={refresh} />}
    </View>
  );
}

const styles = StyleSheet.create({ body: { flex: 1 } });
