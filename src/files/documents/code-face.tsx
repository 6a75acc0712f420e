/*
 * Shows a finished code file either as its SVG drawing or as a quiet tile with language and line
 * count. The tile also serves as the drawing's fallback.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';

import { counted } from '@/foundation/counted';
import { isSvgArtifact, languageName, type DocumentArtifact } from '@/message/artifacts';

import { ARTIFACT_ICONS } from '../artifact-icons';
import { QuietTile } from '../quiet-tile';
import { windowIn } from '../window-in';
import { useSvgDrawing } from './drawing';
import { SvgDrawing } from './svg-drawing';

/**
 * Compared with the string's length, not its bytes; a drawing of exactly this length is still
 * drawn.
 */
const LONGEST_DRAWING = 262_144;

interface Props {
  document: DocumentArtifact;
  /** Read once: the face comes in after lines that rolled. */
  arriving: boolean;
}

/** What a finished code file shows on its card. */
export function CodeFace({ document, arriving }: Props) {
  const { content, language } = document;
  const isDrawn = isSvgArtifact(document) && content.length <= LONGEST_DRAWING;
  const drawing = useSvgDrawing(isDrawn ? content : null);
  const [entrance] = useState(() => (arriving ? windowIn : undefined));
  // Undefined draws nothing yet, while any other empty result falls through to the tile.
  if (drawing === undefined) return null;

  // A closing newline counts as one more line: 'a\nb\n' gives 3, and an empty file gives 1.
  const lines = counted(content.split('\n').length, 'line');
  const label = language ? `${languageName(language)} · ${lines}` : lines;
  const quiet = <QuietTile icon={ARTIFACT_ICONS.code} label={label} arriving={arriving} />;
  if (!drawing) return quiet;
  return (
    <Animated.View entering={entrance} style={styles.drawing}>
      <SvgDrawing drawing={drawing} fallback={quiet} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({ drawing: { flex: 1, padding: 20, pointerEvents: 'none' } });
