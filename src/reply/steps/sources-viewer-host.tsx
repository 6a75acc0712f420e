import { useEffect } from 'react';

import { TitledSheet } from '@/controls/sheet/titled-sheet';
import { useLingeringValue } from '@/controls/use-lingering';
import { useStore } from '@/foundation/store';

import { SourceRow } from './source-row';
import { closeSources, sourcesViewer, useDrawsSources } from './sources-viewer';

/** How long a sheet takes to slide away. */
const LEAVE_MS = 600;

/**
 * Draws the list of the web pages that a step used. The home screen mounts one, and so does each screen over it that leads
 * to such a list.
 */
export function SourcesViewerHost() {
  // Else the list would turn up again on the screen below.
  useEffect(() => closeSources, []);
  const isAsked = useDrawsSources();
  const wanted = useStore(sourcesViewer);
  const sources = isAsked ? wanted : null;
  const shown = useLingeringValue(sources, LEAVE_MS);
  if (!shown) return null;
  const { title, query, items } = shown;
  return (
    <TitledSheet
      visible={sources !== null}
      onClose={closeSources}
      title={title}
      count={items.length}
      detail={query ? `“${query}”` : undefined}
    >
      {items.map((source, index) => (
        <SourceRow key={`${source.url}:${index}`} source={source} />
      ))}
    </TitledSheet>
  );
}
