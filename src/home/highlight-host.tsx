import { lazy, Suspense, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Deadline } from '@/foundation/deadline';
import { loadAtLast } from '@/foundation/load-at-last';
import { useStore } from '@/foundation/store';
import { activeJob, finishHighlight, type Spans } from '@/prose/highlight-jobs';

const HighlighterPage = lazy(() => loadAtLast(() => import('@/prose/highlighter-page')));

/** How long the page stays after its last job; the next one then finds it ready. */
const IDLE_MS = 30_000;
/** A page that takes longer than this is given up and made anew. */
const MOST_WORK_MS = 10_000;

const answer = async (jobId: number, spans: Spans | null) => finishHighlight(jobId, spans);

/** Keeps the hidden page that colours pull-request code while there is code to colour. Mounted once. */
export function HighlightHost() {
  const job = useStore(activeJob);
  const [isIdle, setIsIdle] = useState(true);
  const [generation, setGeneration] = useState(0);
  if (job && isIdle) setIsIdle(false);

  const giveUp = () => {
    if (job) finishHighlight(job.id, null);
    setGeneration((before) => before + 1);
  };

  useEffect(() => {
    if (job) return;
    const rest = setTimeout(() => setIsIdle(true), IDLE_MS);
    return () => clearTimeout(rest);
  }, [job]);

  if (isIdle) return null;
  return (
    <View aria-hidden style={styles.hidden}>
      <Suspense>
        <HighlighterPage key={generation} job={job} onAnswer={answer} dom={{ scrollEnabled: false, useExpoDOMWebView: false }} />
        {job && <Deadline key={job.id} ms={MOST_WORK_MS} onOver={giveUp} />}
      </Suspense>
    </View>
  );
}

const styles = StyleSheet.create({
  hidden: { position: 'absolute', width: 1, height: 1, opacity: 0, overflow: 'hidden', pointerEvents: 'none' },
});
