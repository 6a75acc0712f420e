/*
 * Lays out the buttons that zoom, reset and expand a drawing. The row keeps no state: presses go
 * to the card's callbacks, and whether the view has moved comes in as a prop. The buttons fade in
 * together as one row when the card saw the drawing being made.
 */
import IconArrowsDiagonal from '@tabler/icons-react-native/IconArrowsDiagonal';
import IconMinus from '@tabler/icons-react-native/IconMinus';
import IconPlus from '@tabler/icons-react-native/IconPlus';
import IconRotate from '@tabler/icons-react-native/IconRotate';
import { StyleSheet } from 'react-native';

import { Fading } from '@/controls/fading';
import { IconButton } from '@/controls/icon-button';
import { ease } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';

import { GHOST_FADE_MS } from './diagram-ghost';

/**
 * The length is taken from the ghost's constant, so a change there reaches the buttons too.
 */
const COMING_IN = { duration: GHOST_FADE_MS, easing: ease };
const GLYPH = 16;

interface DiagramControlsProps {
  /**
   * While false, the reset button is disabled, as there is nothing to put back.
   */
  moved: boolean;
  /** They come in together with the drawing. */
  arrive: boolean;
  onZoomOut: () => void;
  onZoomIn: () => void;
  onReset: () => void;
  onExpand: () => void;
}

export function DiagramControls({ moved, arrive, onZoomOut, onZoomIn, onReset, onExpand }: DiagramControlsProps) {
  // A drawing that was there from the start needs no entrance, so the row is still in that case as
  // well as with reduced motion.
  const isReduced = useReducedMotion();
  return (
    <Fading to={1} timing={COMING_IN} still={!arrive || isReduced} style={styles.row}>
      <IconButton size={GLYPH} label="Zoom out" icon={{ sf: 'minus', fallback: IconMinus }} onPress={onZoomOut} />
      <IconButton size={GLYPH} label="Zoom in" icon={{ sf: 'plus', fallback: IconPlus }} onPress={onZoomIn} />
      <IconButton
        size={GLYPH}
        label="Reset view"
        icon={{ sf: 'arrow.counterclockwise', fallback: IconRotate }}
        disabled={!moved}
        onPress={onReset}
      />
      <IconButton
        size={GLYPH}
        label="Expand diagram"
        icon={{ sf: 'arrow.up.left.and.arrow.down.right', fallback: IconArrowsDiagonal }}
        onPress={onExpand}
      />
    </Fading>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', gap: 2 } });
