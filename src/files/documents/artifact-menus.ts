/*
 * Builds the menus for documents and pages as plain lists of items, whose actions run only when
 * pressed. Both start from the artifact's link, which may be null, and that decides what sharing
 * means and which items appear. Small factories keep the open and share items alike in both menus.
 */
import IconArrowUpRight from '@tabler/icons-react-native/IconArrowUpRight';
import IconCopy from '@tabler/icons-react-native/IconCopy';
import IconExternalLink from '@tabler/icons-react-native/IconExternalLink';
import IconShare2 from '@tabler/icons-react-native/IconShare2';

import type { MenuItem } from '@/controls/menu/menu-row';
import { succeed } from '@/foundation/haptics';
import { openLink } from '@/foundation/open-link';
import { describeArtifact, type DocumentArtifact, type HtmlArtifact } from '@/message/artifacts';

import { shareVisualLink, visualLink } from '../share-links';
import { copyWords } from '../text-sharing';
import { threadOnWeb } from '../thread-on-web';
import { shareDocument } from './share-document';

const openItem = (label: string, onPress: () => void): MenuItem => ({
  key: 'open',
  label,
  sf: 'arrow.up.right',
  icon: IconArrowUpRight,
  onPress,
});

const shareItem = (label: string, onPress: () => void): MenuItem => ({
  key: 'share',
  label,
  sf: 'square.and.arrow.up',
  icon: IconShare2,
  onPress,
});

/** What can be done with a document in a reply. */
export function documentMenu(document: DocumentArtifact, onOpen: () => void): MenuItem[] {
  const { title } = describeArtifact(document);
  const link = visualLink(document);
  const copy = async () => {
    // The success haptic waits for the copy and is left out when copyWords reports that it failed.
    if (await copyWords(document.content)) succeed();
  };
  return [
    openItem('Open', onOpen),
    {
      key: 'copy',
      label: document.format === 'code' ? 'Copy code' : 'Copy text',
      sf: 'doc.on.doc',
      icon: IconCopy,
      onPress: () => void copy(),
    },
    link === null
      ? shareItem('Share', () => void shareDocument(title, document.content))
      : shareItem('Share link', () => void shareVisualLink(link, title)),
  ];
}

/** What can be done with a page in a reply. */
export function htmlMenu(
  page: HtmlArtifact,
  onOpen: (() => void) | undefined,
  threadId: string | null,
  openLabel = 'Open',
): MenuItem[] {
  const link = visualLink(page);
  // The page's own link comes first, then its thread on the web. With neither, the browser item is
  // left out: a delivered page passes a null thread, so without a link its menu holds only the
  // open item.
  const address = link ?? (threadId && threadOnWeb(threadId));
  const items: MenuItem[] = onOpen ? [openItem(openLabel, onOpen)] : [];
  // Sharing needs the page's own link; the thread's address serves only for opening in the
  // browser.
  if (link !== null) items.push(shareItem('Share link', () => void shareVisualLink(link, describeArtifact(page).title)));
  if (address) {
    const browse = () => openLink(address);
    items.push({ key: 'browser', label: 'Open in browser', sf: 'safari', icon: IconExternalLink, onPress: browse });
  }
  return items;
}
