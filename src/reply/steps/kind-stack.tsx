import { StyleSheet, View } from 'react-native';

import type { StepMark } from '@/code/step-words/step';
import { STEP_GLYPH } from '@/controls/step/step-glyph';
import { clamp } from '@/foundation/clamp';

import { KindGlyph } from './kind-glyph';

const MOST = 4;
const GAP = 4;

/** The width of a row of glyphs for so many kinds of step. */
export function kindStackWidth(kinds: number): number {
  const shown = clamp(kinds, 1, MOST);
  return shown * STEP_GLYPH + (shown - 1) * GAP;
}

/** The glyphs of the kinds of step that a row sums up. */
export function KindStack({ kinds }: { kinds: readonly StepMark[] }) {
  return (
    <View aria-hidden style={styles.stack}>
      {kinds.slice(0, MOST).map((kind) => (
        <KindGlyph key={kind} mark={kind} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ stack: { flexDirection: 'row', alignItems: 'center', gap: GAP } });
