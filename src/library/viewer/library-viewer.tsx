/*
 * Draws the viewer for one request. State holds the keys that lie side by side and the index of
 * the one in front, while the items themselves are looked up by key on each render, so that live
 * changes show. Header, menu, pager and edit sheet all work on the item in front. When items are
 * removed or their thread is locked, `drop` takes their keys out and moves the index, or closes
 * the viewer when nothing is left.
 */
import IconEdit from '@tabler/icons-react-native/IconEdit';
import { useEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useWhenShut } from '@/app-state/closing-with-lock';
import { keyOf } from '@/attachments/library-api';
import type { MenuItem } from '@/controls/menu/menu-row';
import { useNamePrompt } from '@/controls/name-prompt';
import { PressableScale } from '@/controls/pressable-scale';
import { useLanded } from '@/controls/use-landed';
import { DocumentSheet } from '@/files/documents/document-sheet';
import { useDocument } from '@/files/made-artifacts';
import { useSteadyCallback } from '@/platform/steady-callback';
import { useStore } from '@/foundation/store';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { useTask } from '@/foundation/use-task';
import { ImageViewerHost } from '@/media/viewer/image-viewer-host';
import { FullPage } from '@/platform/full-page';

import { LibraryHostProvider, newFolderBy, type LibraryHost } from '../host';
import type { LibraryItem } from '../item';
import { canAttach, canShare, detailOf } from '../item-rules';
import { liveItem, type LiveItems, type OpenRequest } from '../live-items';
import { viewerMenu } from '../menu-choices';
import { shareFile } from '../share-item';
import { ViewerHeader } from './viewer-header';
import { ViewerPager } from './viewer-pager';

const LANDING_MS = 600;
/**
 * How long the mark of a copied link stays, in milliseconds.
 */
const COPIED_MS = 1600;

const ASK_LABEL = 'Ask about this';

interface Props {
  host: LibraryHost;
  request: OpenRequest;
  live: LiveItems;
  onClosed: () => void;
}

/** Shows an item over the whole window; the others of its list lie to its sides. */
export function LibraryViewer({ host: around, request, live, onClosed }: Props) {
  // A phone opens a dialog over this page only if the page draws it.
  const { ask: askName, element: namePrompt } = useNamePrompt();
  // Both ways to ask for a name are replaced: `newFolder` has to be rebuilt on this page's prompt
  // too, or it would still use the one of the host around.
  const host: LibraryHost = { ...around, askName, newFolder: () => newFolderBy(askName, around.actions) };
  const { actions, threadTitles, today } = host;

  // Taken from the request on the first render only. After that, paging and `drop` alone change
  // them.
  const [{ keys, index }, setPlace] = useState({ keys: request.keys, index: request.index });
  const now = useStore(live);
  // A key for which `liveItem` finds nothing is left out, so there can be fewer items than keys.
  const items = keys.flatMap((key) => liveItem(request, now, key) ?? []);
  const { landed, land } = useLanded(LANDING_MS);

  // The index is held to the items there are: an index of 4 with 3 items left gives the last one,
  // at 2.
  const item = items[Math.min(index, items.length - 1)]!;
  const isMarkdown = item.kind === 'document' && item.format === 'markdown';
  const { isCopied, copy } = useCopiedMark(item, actions);
  const { busy: isFetching, run } = useTask();
  // Holds an id and not a flag, so that the sheet shows only while that very document is in front.
  const [editing, setEditing] = useState<string | null>(null);

  // A file is shared as itself, which can take a while and marks the header as fetching. Anything
  // else is shared as a link.
  const share = () => (item.kind === 'file' ? run(() => shareFile(item)) : actions.shareLink(item));

  /** The person may have moved on before an item is gone. */
  const drop = useSteadyCallback((gone: readonly string[]) => {
    const isLeft = (key: string) => !gone.includes(key);
    const rest = keys.filter(isLeft);
    // The new index is the number of kept keys before the old one. With a, b, c, d and index 2,
    // losing a gives 1, which is still c; losing c gives 2, which is now d. Losing d at index 3
    // would give 3 and is held to 2, the new last. When none of the gone keys was here, nothing is
    // set.
    if (rest.length === 0) onClosed();
    else if (rest.length < keys.length) setPlace({ keys: rest, index: Math.min(keys.slice(0, index).filter(isLeft).length, rest.length - 1) });
  });
  const remove = async () => {
    // The key is dropped only once the removal has gone through; a refused one leaves the viewer
    // as it is.
    if (await actions.remove(item)) drop([keyOf(item)]);
  };
  // What was made or sent in a thread is gone once that is locked.
  useWhenShut((threadId) => drop(items.filter((each) => each.threadId === threadId).map(keyOf)));

  const edit: MenuItem = {
    key: 'edit',
    label: 'Edit',
    sf: 'square.and.pencil',
    icon: IconEdit,
    onPress: () => setEditing(item.id),
  };
  // The chat can be opened only when the thread has an entry in `threadTitles`; an item without a
  // thread gets no button.
  const { threadId } = item;
  return (
    <FullPage onBack={onClosed} onShow={land}>
      <LibraryHostProvider value={host}>
        <Page
          item={item}
          onAsk={() => host.askAbout(item)}
          header={
            <ViewerHeader
              item={item}
              detail={detailOf(item, today)}
              onClose={onClosed}
              onOpenChat={threadId !== null && threadTitles.has(threadId) ? () => host.openChat(threadId) : null}
              onFavorite={() => actions.setFavorite(item, !item.favorite)}
              onCopyLink={canShare(item) ? copy : null}
              onShare={canShare(item) ? () => void share() : null}
              copied={isCopied}
              fetching={isFetching}
              menu={viewerMenu(item, host, isMarkdown ? edit : null, () => void remove())}
            />
          }
        >
          <ViewerPager
            items={items}
            index={Math.min(index, items.length - 1)}
            onIndex={(next) => setPlace((place) => ({ ...place, index: next }))}
            landed={landed}
          />
        </Page>
        <ImageViewerHost />
        {editing !== null && editing === item.id && <EditSheet id={editing} threadId={threadId} onClose={() => setEditing(null)} />}
        {namePrompt}
      </LibraryHostProvider>
    </FullPage>
  );
}

/** Marks for a moment that an item's link was copied. */
function useCopiedMark(item: LibraryItem, { copyLink }: LibraryHost['actions']) {
  // Holds the key of the copied item, so that the mark is gone as soon as another item comes to
  // the front.
  const [copied, setCopied] = useState<string | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Stops the timer when the viewer goes away, so that it doesn't fire afterwards.
  useEffect(() => () => clearTimeout(timer.current), []);
  const copy = async () => {
    if (!(await copyLink(item))) return;
    // A second copy starts the time anew. Otherwise the first timer would take the new mark off
    // too early.
    clearTimeout(timer.current);
    setCopied(keyOf(item));
    timer.current = setTimeout(() => setCopied(null), COPIED_MS);
  };
  return { isCopied: copied === keyOf(item), copy: () => void copy() };
}

function EditSheet({ id, threadId, onClose }: { id: string; threadId: string | null; onClose: () => void }) {
  const document = useDocument(id);
  // Draws nothing until the document has come, and nothing if it is gone.
  return document ? <DocumentSheet document={document} threadId={threadId} visible onClose={onClose} /> : null;
}

interface PageProps {
  item: LibraryItem;
  header: ReactNode;
  onAsk: () => void;
  children: ReactNode;
}

/**
 * Puts the header on top, the pager in what is left, and the ask button at the foot. The foot adds
 * 8 to the bottom inset to stay clear of the screen's edge; for an item that can't be attached it
 * is left out, and the pager reaches all the way down.
 */
function Page({ item, header, onAsk, children }: PageProps) {
  const styles = useStyles();
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={styles.page}>
      {header}
      <View style={styles.pager}>{children}</View>
      {canAttach(item) && (
        <View style={[styles.foot, { paddingBottom: bottom + 8 }]}>
          <PressableScale haptic={false} accessibilityLabel={ASK_LABEL} onPress={onAsk} style={styles.ask}>
            <Text style={styles.askLabel}>{ASK_LABEL}</Text>
          </PressableScale>
        </View>
      )}
    </View>
  );
}

/**
 * The ask button's radius of 25 is half its height of 50, which makes its ends round.
 */
const useStyles = createThemedStyles((colors) => ({
  page: { ...StyleSheet.absoluteFill, backgroundColor: colors.background },
  pager: { flex: 1 },
  foot: { paddingHorizontal: 16, paddingTop: 8 },
  ask: {
    height: 50,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 25,
    borderCurve: 'continuous',
    backgroundColor: colors.primary,
  },
  askLabel: { ...typography.button, color: colors.primaryForeground },
}));
