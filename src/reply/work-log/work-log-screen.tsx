/*
 * Shows the work log that was left in the store before the screen opened. The screen takes the log
 * once, holds it for as long as it is mounted and releases it when it goes. The log's items are
 * turned into entries, each entry gets its part of the rail, and steps and notes are then drawn as
 * rows of one scrolling list. Without a log it draws nothing and leaves.
 */
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useClosesWithLock } from '@/app-state/closing-with-lock';
import { goBackOr } from '@/auth/go-back';
import { SheetScrollView } from '@/controls/sheet/sheet-scroll';
import { OnSheetContext } from '@/controls/surface';
import { FileViewerHost } from '@/files/file-viewer-host';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import { ImageViewerHost } from '@/media/viewer/image-viewer-host';
import { SoftProseContext } from '@/prose/inks';

import { LocalProse } from '../local-prose';
import { ROW_GAP } from '../reply-parts';
import { SourcesViewerHost } from '../steps/sources-viewer-host';
import { railParts, workLog, workSummary } from './log-entries';
import { LogHead } from './log-head';
import { LogRail } from './log-rail';
import { LogStepRow } from './log-step-row';
import { openLog, releaseWorkLog, type OpenLog } from './open-log';

/** Lists the work of a reply. Without one, as after a reload of the page, there is nothing to see here. */
export function WorkLogScreen() {
  // The getter is passed, not called, so React reads the store on the first render only. Later
  // changes to the store do not empty or swap what is shown.
  const [log] = useState(openLog.get);
  useClosesWithLock(() => goBackOr('/'));
  // The cleanup hands back this very log. The release compares by identity, so a log opened in the
  // meantime stays in the store.
  useEffect(() => {
    if (log) return () => releaseWorkLog(log);
    // When a link to this screen starts the app, the router is ready only after this.
    const timer = setTimeout(() => goBackOr('/'), 0);
    // If the screen goes before the timer fires, the navigation must not happen any more.
    return () => clearTimeout(timer);
  }, [log]);
  return (
    log && (
      <>
        <OnSheetContext value={true}>
          <WorkLog {...log} />
        </OnSheetContext>
        <FileViewerHost />
        <ImageViewerHost />
        <SourcesViewerHost />
      </>
    )
  );
}

export function WorkLog({ fold, messageId, threadId }: OpenLog) {
  const styles = useStyles();
  const insets = useSafeAreaInsets();
  const entries = workLog(fold.work);
  // Made from the same array as the rows, so the two match by index.
  const rails = railParts(entries);

  return (
    <View style={styles.sheet}>
      <LogHead title={fold.label} summary={workSummary(fold.work)} />
      <SoftProseContext value={true}>
        <SheetScrollView scrollsChildToFocus={false} style={styles.scroll} contentContainerStyle={[styles.list, { paddingBottom: insets.bottom + spacing.xl }]}>
          {entries.map((entry, index) => {
            // The space goes to each row instead of being a gap of the list, because the line has
            // to cross it; a gap would cut the line between entries. The first entry has nothing
            // above it.
            const air = index > 0 ? ROW_GAP : 0;
            const rail = rails[index] ?? 'none';
            return entry.type === 'step' ? (
              <LogStepRow key={entry.key} step={entry} rail={rail} air={air} />
            ) : (
              <LogRail key={entry.key} part={rail} air={air}>
                <LocalProse
                  id={`${messageId}:log:${entry.start}`}
                  threadId={threadId}
                  text={entry.text}
                  live={false}
                  reveal={false}
                  fresh={false}
                />
              </LogRail>
            );
          })}
        </SheetScrollView>
      </SoftProseContext>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  sheet: { flex: 1, backgroundColor: colors.sheet },
  scroll: { flex: 1 },
  list: { paddingHorizontal: spacing.lg },
}));
