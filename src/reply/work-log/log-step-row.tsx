/*
 * Draws one step of the log beside the rail, with its label, its time if known, and what can be
 * unfolded under it. Whether there is anything to unfold is settled first, and the chevron, the
 * press handler and the collapsible part all depend on that. One open state then drives the glyph,
 * the label, the chevron and the collapsible part, so they change together.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';

import { stepMark } from '@/code/step-words/step';
import { Collapsible } from '@/controls/collapsible';
import { DisclosureChevron } from '@/controls/step/disclosure-chevron';
import { StepLabel } from '@/controls/step/step-label';
import { STEP_ROW_BLEED, STEP_TEXT_SCALE } from '@/controls/step/step-line';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import type { StepSources } from '@/prose/sources';

import { KindGlyph } from '../steps/kind-glyph';
import { SourceRow } from '../steps/source-row';
import { sourcesOf, type Source } from '../steps/sources-of';
import { stepDetail } from '../steps/step-detail';
import { StepFrame } from '../steps/step-frame';
import type { RailPart, StepEntry } from './log-entries';
import { LogRail } from './log-rail';

interface LogStepRowProps {
  step: StepEntry;
  rail: RailPart;
  air: number;
}

export function LogStepRow({ step: { phase, label, time }, rail, air }: LogStepRowProps) {
  const styles = useStyles();
  // Every row holds its own state and starts closed, so opening one leaves the others as they are.
  const [isOpen, setIsOpen] = useState(false);
  const sources = sourcesOf(phase);
  // Sources win over other detail. The list is an element and so counts as detail even when it has
  // no items. If neither gives anything, the frame gets no handler and no expanded state.
  const detail = sources ? <SourceList sources={sources} /> : stepDetail(phase);

  return (
    <LogRail part={rail} air={air} node={<KindGlyph mark={stepMark(phase)} open={isOpen} />}>
      <View style={styles.line}>
        <View style={styles.label}>
          <StepFrame
            label={label}
            expanded={detail ? isOpen : undefined}
            onPress={detail ? () => setIsOpen(!isOpen) : undefined}
          >
            <StepLabel text={label} strong open={isOpen} />
            {detail && <DisclosureChevron open={isOpen} />}
          </StepFrame>
        </View>
        {time && (
          <Text maxFontSizeMultiplier={STEP_TEXT_SCALE} style={styles.time}>
            {time}
          </Text>
        )}
      </View>
      {detail && (
        <Collapsible open={isOpen} bleed={STEP_ROW_BLEED}>
          <View style={styles.detail}>{detail}</View>
        </Collapsible>
      )}
    </LogRail>
  );
}

function SourceList({ sources: { query, items } }: { sources: StepSources<Source> }) {
  const styles = useStyles();
  // The index is part of each key because the same address may be listed twice, and equal keys
  // would confuse React.
  return (
    <View>
      {query && (
        <Text numberOfLines={2} style={styles.query}>
          “{query}”
        </Text>
      )}
      {items.map((source, index) => (
        <SourceRow key={`${source.url}:${index}`} source={source} flush />
      ))}
    </View>
  );
}

/**
 * The label takes the free width and may shrink below its text, so a long one does not push the
 * time out of the line. Tabular figures keep digits equally wide from row to row.
 */
const useStyles = createThemedStyles((colors) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  label: { flex: 1, minWidth: 0 },
  time: { ...typography.footnote, fontVariant: ['tabular-nums'], color: colors.foregroundMuted },
  detail: { paddingBottom: spacing.sm },
  query: { ...typography.footnote, paddingTop: spacing.xs, color: colors.foregroundMuted },
}));
