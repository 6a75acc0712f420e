import { TitledSheet } from '@/controls/sheet/titled-sheet';
import type { StepSources } from '@/prose/sources';

import { SourceRow } from './source-row';
import type { Source } from './sources-of';

interface SourcesSheetProps {
  visible: boolean;
  onClose: () => void;
  sources: StepSources<Source>;
}

/** Lists the web pages that a step used. */
export function SourcesSheet({ visible, onClose, sources: { title, query, items } }: SourcesSheetProps) {
  return (
    <TitledSheet
      visible={visible}
      onClose={onClose}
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
