/*
 * Draws one entry of a sequence: a rail with a mark and a connecting line, and beside it the
 * title, a short time or label, and notes. The number and whether a line follows come from
 * `StepPlaceContext`, while status and tone come from the step's own attributes. Outside a
 * provider, the context's default makes it a lone first step without a line.
 */
import IconCheck from '@tabler/icons-react-native/IconCheck';
import { useContext } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { byWord } from '@/foundation/by-word';
import { Icon } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';

import { attr, toneOf } from '../attributes';
import type { UiPartProps } from '../frame/runtime';
import { UiChildren } from '../frame/ui-children';
import { useUiText } from '../frame/ui-text';
import { useBlockInks } from '../frame/use-block-inks';
import { CONTROL_TEXT_SCALE, type } from '../measures';
import { titleOf } from '../synonyms';
import type { Tone } from '../tones';
import { hasWords } from '../ui-node';

import { StepPlaceContext } from './step-place';

type Status = 'done' | 'current' | 'todo';

/**
 * Synonyms in one string lead to the same status. A missing or unlisted word gives undefined,
 * which looks like a step to do but with stronger text.
 */
const STATUSES = byWord<Status>([
  ['done complete completed', 'done'],
  ['current active now doing', 'current'],
  ['todo pending upcoming', 'todo'],
]);

/** The longest time or label that stands beside the title. */
const MOST_BESIDE = 24;

export function UiStep({ node, style }: UiPartProps) {
  const { attrs, children } = node;
  const { foreground, foregroundSoft, foregroundMuted } = useColors();
  const { hoverStrong } = useBlockInks();
  const { place, isLast } = useContext(StepPlaceContext);
  const textOf = useUiText();
  const title = textOf(titleOf(node));
  // An empty text becomes undefined, so that it can't pass for something to show.
  const meta = textOf(attr(attrs, 'label', 'time', 'date', 'meta')) || undefined;
  // A missing text has length 0 and so counts as short. This is why `!isShort` below is enough to
  // know that there is one: 24 characters still stand beside the title, 25 move down into the
  // notes.
  const isShort = (meta?.length ?? 0) <= MOST_BESIDE;
  const status = STATUSES.get(attrs.get('status') ?? '');
  return (
    <View style={[styles.step, !isLast && styles.room, style]}>
      <View style={styles.rail}>
        <StepMark place={place} status={status} tone={toneOf(attrs.get('tone'))} />
        {!isLast && <View style={[styles.line, { backgroundColor: hoverStrong }]} />}
      </View>
      <View style={styles.words}>
        {(title || (meta && isShort)) && (
          <View style={styles.titleLine}>
            <Text style={[styles.title, { color: status === 'todo' ? foregroundSoft : foreground }]}>{title}</Text>
            {meta && isShort && (
              <Text maxFontSizeMultiplier={CONTROL_TEXT_SCALE} style={[styles.meta, { color: foregroundMuted }]}>
                {meta}
              </Text>
            )}
          </View>
        )}
        {(!isShort || hasWords(children)) && (
          <View style={styles.notes}>
            {!isShort && <Text style={[type.detail, { color: foregroundSoft }]}>{meta}</Text>}
            <UiChildren nodes={children} look={{ style: type.detail, color: foregroundSoft }} />
          </View>
        )}
      </View>
    </View>
  );
}

/**
 * Shows a check for a step that is done, and its number otherwise. A written tone colours the mark
 * whatever the status is.
 */
function StepMark({ place, status, tone }: { place: number; status?: Status; tone?: Tone }) {
  const colors = useColors();
  const inks = useBlockInks();
  const isCurrent = status === 'current';
  // Green is used only for a done step without a tone; in the other cases without one, `shown`
  // goes unread.
  const shown = inks.tones[tone ?? 'green'];
  // The order matters: a tone or `done` wins over `current`, so a current step with a tone gets
  // that tone's soft ground instead of the primary colour.
  const ground = tone || status === 'done' ? shown.soft : isCurrent ? colors.primary : colors.hover;
  // Matches the grounds that have no tone. The number takes this colour only if no tone is
  // written.
  const plain = isCurrent ? colors.primaryForeground : status === 'todo' ? colors.foregroundMuted : colors.foregroundSoft;
  return (
    <View style={[styles.mark, { backgroundColor: ground }]}>
      {status === 'done' ? (
        <Icon sf="checkmark" fallback={IconCheck} size={13} weight="bold" color={shown.ink} />
      ) : (
        <Text allowFontScaling={false} style={[styles.number, { color: tone ? shown.ink : plain }]}>
          {place}
        </Text>
      )}
    </View>
  );
}

/**
 * Space below each step but the last. It is padding inside the step, so the line can run through
 * it.
 */
const ROOM = 16;
/** Between a mark and the line that leads to it or from it. */
const APART = 4;

/**
 * The line's bottom margin is 4 - 16 = -12: it reaches 12 points into the padding of 16 and stops
 * 4 short of the next mark. `ROOM` must stay the padding of `room` for this to hold.
 */
const styles = StyleSheet.create({
  step: { flexDirection: 'row', gap: 12, minWidth: 0 },
  room: { paddingBottom: ROOM },
  rail: { alignItems: 'center' },
  mark: {
    width: 26,
    height: 26,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    borderCurve: 'continuous',
  },
  number: { fontSize: 13, fontWeight: '600', fontVariant: ['tabular-nums'] },
  line: { width: 1, flexGrow: 1, marginTop: APART, marginBottom: APART - ROOM },
  words: { flex: 1, minWidth: 0, marginTop: 1 },
  titleLine: { flexDirection: 'row', alignItems: 'baseline', gap: 12 },
  title: { flex: 1, minWidth: 0, fontSize: 16, lineHeight: 24, fontWeight: '500' },
  meta: { ...type.label, lineHeight: 24, flexShrink: 0, fontVariant: ['tabular-nums'] },
  notes: { gap: 8 },
});
