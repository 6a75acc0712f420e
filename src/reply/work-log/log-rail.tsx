import type { ReactNode } from 'react';
import { View } from 'react-native';

import { STEP_GLYPH } from '@/controls/step/step-glyph';
import { useStepLineHeight } from '@/controls/step/step-styles';
import { createThemedStyles } from '@/foundation/theme/theme';

import type { RailPart } from './log-entries';

const LINE = 1;

interface LogRailProps {
  part: RailPart;
  /** The space above the entry, which the line crosses. */
  air: number;
  /** The glyph of a step. */
  node?: ReactNode;
  children: ReactNode;
}

/** An entry of the log, beside the line that joins the glyphs of the steps. */
export function LogRail({ part, air, node, children }: LogRailProps) {
  const styles = useStyles();
  const lineHeight = useStepLineHeight();
  const middle = air + lineHeight / 2;
  const reach = {
    start: { top: middle, bottom: 0 },
    through: { top: 0, bottom: 0 },
    end: { top: 0, height: middle },
  };
  return (
    <View style={styles.entry}>
      <View style={styles.rail}>
        {part !== 'none' && <View style={[styles.line, reach[part]]} />}
        {node && (
          <View style={[styles.node, { marginTop: air, height: lineHeight }]}>
            <View style={styles.plate}>{node}</View>
          </View>
        )}
      </View>
      <View style={[styles.words, { paddingTop: air }]}>{children}</View>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  entry: { flexDirection: 'row', gap: 12 },
  rail: { width: STEP_GLYPH },
  line: { position: 'absolute', left: (STEP_GLYPH - LINE) / 2, width: LINE, backgroundColor: colors.input },
  node: { justifyContent: 'center' },
  // Hides the line behind the glyph.
  plate: { paddingVertical: 2, backgroundColor: colors.sheet },
  words: { flex: 1, minWidth: 0 },
}));
