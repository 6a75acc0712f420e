/*
 * Shows one diagram of a reply as a card whose body is plain text, a failure notice or the drawing
 * stage. The state comes from useDiagramCard: the stage gets it whole, and the zoom and reset
 * buttons in the header send their commands through it. A ghost lies over the body while the
 * drawing is being made and for a short while after. The full-screen viewer is mounted from here
 * too and shares the card's drawing, poster and attempt number.
 */
import IconSitemap from '@tabler/icons-react-native/IconSitemap';
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { CardHeader } from '@/controls/card-header';
import { IconButton } from '@/controls/icon-button';
import { Surface } from '@/controls/surface';
import { useLingering } from '@/controls/use-lingering';

import { DiagramControls } from './diagram-controls';
import { DiagramGhost, GHOST_LEAVE_MS } from './diagram-ghost';
import { DiagramNotice } from './diagram-notice';
import { DiagramSource } from './diagram-source';
import { DiagramStage } from './diagram-stage';
import { DiagramViewer } from './diagram-viewer';
import { sourceHeight } from './source-height';
import { useCopySource } from './source-sharing';
import { useDiagramCard } from './use-diagram-card';

interface DiagramCardProps {
  /** As far as it has arrived. */
  source: string;
  /** It is whole. */
  closed: boolean;
  /** It is the part of the reply that grows. */
  live?: boolean;
}

/** A diagram in a reply. One that the reply left unfinished shows its text. */
export const DiagramCard = memo(function DiagramCard({ source, closed, live = false }: DiagramCardProps) {
  const card = useDiagramCard(source, closed, live);
  const { diagram, plain, near, fontScale, command } = card;
  const { drawing, failure } = diagram;
  // Plain text and failures have nothing to wait for, so neither counts as making.
  const isMaking = !plain && !failure && !drawing;
  // Outlasts the making by GHOST_LEAVE_MS. Without that the ghost would be unmounted at once and
  // could not fade out.
  const isCovered = useLingering(isMaking, GHOST_LEAVE_MS);
  const [isExpanded, setIsExpanded] = useState(false);

  // Text gets its height from the source and the font scale, while a notice keeps the height of
  // the stage it replaces.
  const height = plain ? sourceHeight(source, fontScale) : card.height;

  return (
    <Surface>
      <CardHeader
        icon={{ sf: 'point.3.connected.trianglepath.dotted', fallback: IconSitemap }}
        title={isMaking ? 'Drawing…' : 'Diagram'}
        busy={isMaking && near}
      >
        {plain && source.trim() !== '' && <CopySourceButton source={source} />}
        {!plain && drawing && !failure && (
          <DiagramControls
            moved={card.moved}
            arrive={card.sawMaking}
            onZoomOut={() => command('zoomOut')}
            onZoomIn={() => command('zoomIn')}
            onReset={() => command('reset')}
            onExpand={() => setIsExpanded(true)}
          />
        )}
      </CardHeader>
      <View style={[styles.body, { height }]}>
        <View {...card.ruler} style={styles.ruler} />
        {plain ? (
          <DiagramSource source={source} height={height} />
        ) : failure ? (
          <DiagramNotice reason={failure} source={source} height={height} onRetry={diagram.retry} />
        ) : (
          <DiagramStage source={source} card={card} />
        )}
        {isCovered && <DiagramGhost leaving={!isMaking} active={near} />}
      </View>
      {isExpanded && drawing && (
        <DiagramViewer
          source={source}
          look={card.look}
          drawing={drawing}
          current={diagram.current}
          poster={card.poster}
          attempt={diagram.attempt}
          onDrawn={diagram.onDrawn}
          onClosed={() => setIsExpanded(false)}
        />
      )}
    </Surface>
  );
});

/**
 * A component of its own, because the card shows the button only at times and a hook can't be
 * called under a condition.
 */
function CopySourceButton({ source }: { source: string }) {
  return <IconButton {...useCopySource(source)} />;
}

/**
 * The ruler stretches across the body but takes no height and no touches, so it shifts nothing
 * below it.
 */
const styles = StyleSheet.create({
  body: { overflow: 'hidden' },
  ruler: { height: 0, pointerEvents: 'none' },
});
