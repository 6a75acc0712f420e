/*
 * Shows a pull request's changed files in a sheet, one page of the patch at a time, as a single
 * flat list. The patch text comes from `usePatchPage`; `useChanges` reads it into rows and
 * remembers what is folded; `drawRow` picks the component for each row. Split goes into the making
 * of the rows, while wrap only alters how they are drawn. Turning a page or retrying clears the
 * page first, so the list falls back to its empty notice until the next patch has been read.
 */
import IconAdjustmentsHorizontal from '@tabler/icons-react-native/IconAdjustmentsHorizontal';
import IconExternalLink from '@tabler/icons-react-native/IconExternalLink';
import { memo, useState } from 'react';
import { FlatList, Pressable, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { GlassSurface } from '@/controls/glass-surface';
import type { MenuItem } from '@/controls/menu/menu-row';
import { Notice } from '@/controls/notice';
import { NativeSheet } from '@/controls/sheet/native-sheet';
import { counted } from '@/foundation/counted';
import { openLink } from '@/foundation/open-link';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { PageSheet } from '@/platform/page-sheet';

import { LineCounts } from '../line-counts';
import type { PullDetail } from '../records/detail';
import type { PullConnection } from '../state/pull-connection';
import type { PullTarget } from '../state/pull-target';
import { CARD_RADIUS } from './card-shape';
import { ChangeRow } from './change-row';
import { CodeRows } from './code-rows';
import { DiffLines } from './diff-lines';
import { rowsInView, type FilesRow } from './files-rows';
import type { LineSection } from './line-sections';
import { useChanges } from './use-changes';
import { usePatchPage } from './use-patch-page';

interface Props {
  visible: boolean;
  source: PullConnection;
  /**
   * Its `ref` says whose pages to load, and its `url` stands in when the detail has none.
   */
  target: PullTarget;
  /**
   * The newest detail known. The sheet keeps the one it began with and looks at later ones just to
   * notice new commits.
   */
  detail: PullDetail;
  onClose: () => void;
}

/** What a pull request changes, file by file. */
export function PullFiles({ visible, source, target, detail: live, onClose }: Props) {
  const styles = useStyles();
  const { bottom } = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  // The files are those of this moment, so their counts are, too.
  const [detail] = useState(live);
  // Handed to `useChanges`, so a switch makes the rows anew from the same reading; the patch isn't
  // read again.
  const [split, setSplit] = useState(false);
  const [wrap, setWrap] = useState(true);
  // The effect that loads a page compares `ref` by identity: a target with a fresh `ref` object on
  // each render would call off the request and start another each time.
  const { page, error, number, retry, back, forward } = usePatchPage(source, target.ref);
  // After a failed load the patch is still undefined and `waiting` stays true, so the empty notice
  // has to look at `error` before `waiting`.
  const { rows, waiting, allFolded, toggle, toggleAll } = useChanges(page?.patch, split);

  // An unknown url is an empty string and not undefined, so `??` would never reach the target's.
  const url = detail.url || target.url;
  // Either part can be false or undefined, which the filter drops. The space that ends the first
  // part keeps the two apart when both apply. `truncated` belongs to the page on show, whereas the
  // commits are compared for the whole pull request: kept `headSha` against the live one.
  const notice = [
    page?.truncated && 'Some changes were too large to show. ',
    live.headSha !== detail.headSha && 'New commits available. Reopen Files to refresh.',
  ]
    .filter(Boolean)
    .join('');
  // The first two set a fixed value, so pressing the checked one changes nothing; the third flips
  // its own.
  const views: MenuItem[] = [
    { key: 'unified', label: 'Unified', checked: !split, onPress: () => setSplit(false) },
    { key: 'split', label: 'Split', checked: split, onPress: () => setSplit(true) },
    { key: 'wrap', label: 'Wrap lines', checked: wrap, divided: true, onPress: () => setWrap(!wrap) },
  ];

  const drawRow = ({ item }: { item: FilesRow }) => {
    switch (item.kind) {
      case 'file':
        return <ChangeRow file={item.file} expanded={item.expanded} toggle={toggle} />;
      case 'lines': {
        const { section, widest, digits, offset } = item;
        // Wrapped lines fit the width and need no sideways movement. Unwrapped ones get the file's
        // shared offset, so that its sections stay level with each other.
        if (wrap) return <WrappedLines section={section} />;
        return <DiffLines section={section} widest={widest} digits={digits} offset={offset} />;
      }
      case 'split':
        // Split rows go to `CodeRows` whether lines wrap or not, so wrap is passed on here and not
        // decided.
        return <CodeRows pairs={item.pairs} heading={item.heading} split wrap={wrap} />;
      case 'end':
        // Drawn even without a message, since its 12 points of height and its round lower corners
        // close the file's card.
        return <View style={styles.end}>{item.message ? <Text style={styles.note}>{item.message}</Text> : null}</View>;
    }
  };

  // With no rows the list shows the error and its retry, then nothing while waiting, then 'No
  // changes to show.', which an empty patch gets as well. The pager appears once there is a page
  // to go to. While page 2 loads, `back` is still there, so the person can leave it; `forward`
  // comes with the loaded page's cursor.
  return (
    <PageSheet visible={visible} onClose={onClose}>
      <NativeSheet
        title="Files"
        detail={`#${detail.number} · ${detail.base}`}
        menu={{ sf: 'slider.horizontal.3', fallback: IconAdjustmentsHorizontal, label: 'Diff view', onOpen() {}, items: views }}
        actions={
          url
            ? [
                {
                  key: 'host',
                  sf: 'arrow.up.right.square',
                  fallback: IconExternalLink,
                  label: 'Open pull request in browser',
                  onPress: () => openLink(url),
                },
              ]
            : []
        }
        onClose={onClose}
      >
        <View style={styles.head}>
          <Text style={styles.count}>{counted(detail.files, 'file')}</Text>
          <LineCounts added={detail.added} removed={detail.removed} size={14} />
          {rows.length > 0 && (
            <Pressable role="button" hitSlop={12} onPress={toggleAll} style={styles.all}>
              <Text style={styles.count}>{allFolded ? 'Expand all' : 'Collapse all'}</Text>
            </Pressable>
          )}
        </View>
        {notice ? <Text style={[styles.note, styles.notice]}>{notice}</Text> : null}
        <FlatList
          // Another page begins at its top.
          key={number}
          data={rows}
          keyExtractor={keyOf}
          renderItem={drawRow}
          extraData={wrap}
          windowSize={9}
          scrollsChildToFocus={false}
          // What comes later waits for a quiet moment. Nobody may take what they see for all that there is.
          initialNumToRender={rowsInView(rows, height)}
          maxToRenderPerBatch={24}
          style={styles.list}
          contentContainerStyle={[styles.content, { paddingBottom: 16 + bottom }]}
          ListEmptyComponent={
            <View style={styles.empty}>
              <Notice
                text={error || (waiting ? undefined : 'No changes to show.')}
                retry={error ? retry : undefined}
              />
            </View>
          }
        />
        {(back || forward) && (
          <View style={[styles.pagerPlace, { paddingBottom: 8 + bottom }]}>
            <GlassSurface radius={24} style={styles.pager}>
              <PagerButton label="Previous" onPress={back} />
              <Text style={styles.count}>Page {number}</Text>
              <PagerButton label="Next" onPress={forward} />
            </GlassSurface>
          </View>
        )}
      </NativeSheet>
    </PageSheet>
  );
}

/**
 * Stands outside the component so that the list is given the same function at each render.
 */
const keyOf = ({ key }: FilesRow) => key;

/**
 * The pairs below are new objects at every render, so `memo` stops here, at the section, and
 * spares `CodeRows` the work as long as that is the same object.
 */
const WrappedLines = memo(function WrappedLines({ section }: { section: LineSection }) {
  // Unified lines have no counterpart: each becomes a pair with a left side alone.
  return <CodeRows pairs={section.lines.map((left) => ({ left }))} heading={section.heading} split={false} wrap />;
});

/**
 * A missing `onPress` is what turns the button off. `usePatchPage` leaves out `back` on page 1 and
 * `forward` when there is no next cursor, so neither needs a flag of its own.
 */
function PagerButton({ label, onPress }: { label: string; onPress?: () => void }) {
  const styles = useStyles();
  return (
    <Pressable role="button" aria-disabled={!onPress} disabled={!onPress} onPress={onPress} style={styles.page}>
      <Text style={[styles.pageWord, !onPress && styles.off]}>{label}</Text>
    </Pressable>
  );
}

/**
 * `flexGrow` on `content` stretches a list without rows to its full height; otherwise `empty`
 * would have no room to centre the notice in.
 */
const useStyles = createThemedStyles((colors) => ({
  head: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 20, paddingVertical: 8 },
  count: { ...typography.label, color: colors.foreground },
  all: { marginLeft: 'auto' },
  note: { ...typography.footnote, color: colors.foregroundSoft },
  notice: { paddingHorizontal: 20, paddingBottom: 6 },
  list: { flex: 1 },
  content: { flexGrow: 1, paddingHorizontal: 12 },
  empty: { flex: 1, justifyContent: 'center' },
  end: {
    minHeight: 12,
    paddingHorizontal: 14,
    paddingBottom: 10,
    backgroundColor: colors.sheetCard,
    borderBottomLeftRadius: CARD_RADIUS,
    borderBottomRightRadius: CARD_RADIUS,
  },
  pagerPlace: { paddingHorizontal: 16, paddingTop: 8 },
  pager: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', paddingHorizontal: 8 },
  page: { minHeight: 48, justifyContent: 'center', paddingHorizontal: 14 },
  pageWord: { ...typography.label, color: colors.foreground },
  off: { color: colors.foregroundMuted },
}));
