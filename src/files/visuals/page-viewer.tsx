import IconExternalLink from '@tabler/icons-react-native/IconExternalLink';
import IconShare2 from '@tabler/icons-react-native/IconShare2';
import { StyleSheet, View } from 'react-native';

import { NativeSheet, type SheetAction } from '@/controls/sheet/native-sheet';
import { openLink } from '@/foundation/open-link';
import { describeArtifact, type HtmlArtifact } from '@/message/artifacts';
import { PageSheet } from '@/platform/page-sheet';

import { useVersions } from '../documents/use-versions';
import { VersionBar } from '../documents/version-bar';
import { versionsMenu } from '../documents/versions-menu';
import { shareVisualLink, visualLink } from '../share-links';
import { threadOnWeb } from '../thread-on-web';
import { versionOf, versionPlace, withVersion } from '../version-words';
import { PageFrame } from './page-frame';

interface PageProps {
  artifact: HtmlArtifact;
  threadId: string | null;
  /** For a page that is a file of its own, what can be done with that. */
  actions?: SheetAction[];
  onClose: () => void;
}

/** Shows a page or a visual in its full size. */
export const PageViewer = ({ visible, ...page }: PageProps & { visible: boolean }) => (
  <PageSheet visible={visible} onClose={page.onClose}>
    <OpenPage {...page} />
  </PageSheet>
);

function OpenPage({ artifact, threadId, actions, onClose }: PageProps) {
  const versions = useVersions('html', artifact.id);
  const earlier = versions.shown;
  const visual = earlier ? { ...artifact, title: earlier.title, content: earlier.content } : artifact;
  const { title, detail } = describeArtifact(visual);
  return (
    <NativeSheet
      title={title}
      detail={(earlier ? versionPlace(earlier.number, versionOf(artifact)) : withVersion(detail, artifact)) ?? ''}
      actions={earlier ? [] : (actions ?? actionsOf(artifact, title, threadId))}
      menu={versionsMenu(artifact, versions)}
      onClose={onClose}
    >
      <View style={styles.fill}>
        <PageFrame key={earlier?.id ?? 'latest'} visual={visual} />
      </View>
      {earlier && (
        <VersionBar restoring={versions.restoring} onLatest={versions.showLatest} onRestore={versions.restore} />
      )}
    </NativeSheet>
  );
}

function actionsOf(artifact: HtmlArtifact, title: string, threadId: string | null): SheetAction[] {
  const link = visualLink(artifact);
  const page = link ?? (threadId === null ? null : threadOnWeb(threadId));
  const actions: SheetAction[] = [];
  if (link !== null) {
    const onPress = () => void shareVisualLink(link, title);
    actions.push({ key: 'share', label: 'Share', sf: 'square.and.arrow.up', fallback: IconShare2, onPress });
  }
  if (page !== null) {
    const onPress = () => openLink(page);
    actions.push({ key: 'browser', label: 'Open in browser', sf: 'safari', fallback: IconExternalLink, onPress });
  }
  return actions;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
