/*
 * Puts the moving parts side by side: busy cards, changing texts, folding steps, clocks and a
 * crowd of busy rows. Each group holds its own state, so a press in one doesn't restart the
 * others. One switch at the top feeds them all through RowNearContext, which tells what stands
 * below whether it counts as near the screen.
 */
import IconFileText from '@tabler/icons-react-native/IconFileText';
import IconShare from '@tabler/icons-react-native/IconShare';
import { Profiler, useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { Collapsible, Unfold } from '@/controls/collapsible';
import { IconButton } from '@/controls/icon-button';
import { MakingScene } from '@/controls/making-scene';
import { SCENES, type SceneKind } from '@/controls/making-scenes';
import { OpenCard } from '@/controls/open-card';
import { PhaseText } from '@/controls/phase-text';
import { Shimmer } from '@/controls/shine/shimmer';
import { DisclosureChevron } from '@/controls/step/disclosure-chevron';
import { StepLabel } from '@/controls/step/step-label';
import { StepRail } from '@/controls/step/step-rail';
import { useStepStyles } from '@/controls/step/step-styles';
import { SwapText } from '@/controls/swap-text';
import { useVisibleClock } from '@/controls/visible-clock';
import { useColors } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { formatAge } from '@/foundation/time-words';
import { RowNearContext } from '@/foundation/visibility';
import { writtenDate } from '@/foundation/written-date';
import type { PhaseKind } from '@/message/phases';
import { STEP_KINDS } from '@/message/steps/known-kinds';
import { KindGlyph } from '@/reply/steps/kind-glyph';

import { Choice } from './choice';
import { Section, Stage } from './stage';

const file = { sf: 'doc.text', fallback: IconFileText } as const;
const share = { sf: 'square.and.arrow.up', fallback: IconShare } as const;
const nothing = () => {};

/**
 * Object.keys is typed as plain strings, hence the cast; it holds as long as SCENES has no keys
 * besides the scene kinds.
 */
const KINDS = Object.keys(SCENES) as SceneKind[];
/** The chart's scene is wide, and stands alone. */
const CARD_KINDS = KINDS.filter((kind) => kind !== 'drawing');
/**
 * The Record type asks for a label for each kind, even 'drawing', which CARD_KINDS leaves out. A
 * new kind won't compile until it has its words here.
 */
const LABELS: Record<SceneKind, string> = {
  writing: 'Writing the plan',
  coding: 'Writing the code',
  building: 'Building the page',
  drawing: 'Drawing the chart',
};

/** What moves: busy cards and texts, steps that fold, and clocks. */
export default function MotionPage() {
  // Pretends that the groups have left the screen without scrolling them away, so the effect can
  // be watched. The switch itself stands outside the provider.
  const [isNear, setIsNear] = useState(true);
  return (
    <Stage>
      <Choice label="Off screen" chosen={!isNear} onPress={() => setIsNear(!isNear)} />
      <RowNearContext value={isNear}>
        <Cards />
        <Texts />
        <Steps />
        <Folds />
        <Clocks />
        <ManyRows />
      </RowNearContext>
    </Stage>
  );
}

function Cards() {
  // Turns all the cards at once. Their keys stay the same, so React keeps each card mounted and it
  // passes from busy to done in place. The scenes in the section below don't read this and go on
  // by themselves.
  const [isBusy, setIsBusy] = useState(true);
  return (
    <>
      <Section title="Cards" stacked>
        <Choice label={isBusy ? 'Finish' : 'Make again'} onPress={() => setIsBusy(!isBusy)} />
        {CARD_KINDS.map((kind) => (
          <OpenCard
            key={kind}
            icon={file}
            title="A week in the mountains"
            detail="Document · 4 pages"
            onPress={nothing}
            busy={isBusy ? { label: LABELS[kind], scene: kind } : undefined}
            actions={kind === 'building' && <IconButton icon={share} label="Share" onPress={nothing} />}
          />
        ))}
        <OpenCard icon={file} title="Without anything to open" detail="" />
      </Section>
      <Section title="Scenes">
        {KINDS.map((kind) => (
          <MakingScene key={kind} kind={kind} size={64} />
        ))}
      </Section>
    </>
  );
}

const PHRASES = ['Searching the web', 'Reading 4 pages', 'Thinking', ''];

function Texts() {
  // Grows without end and is brought into range where it is read: with four phrases, 5 % 4 = 1
  // gives 'Reading 4 pages'.
  const [at, setAt] = useState(0);
  const colors = useColors();
  const style = [typography.subtitle, { color: colors.foregroundMuted }];
  // All three SwapTexts get this same text at the same moment, so their plain, shimmer and phase
  // forms can be compared through one change.
  const text = PHRASES[at % PHRASES.length] ?? '';
  return (
    <Section title="Texts" stacked>
      <Choice label="Next words" onPress={() => setAt(at + 1)} />
      <SwapText text={text} style={style} />
      <SwapText text={text} style={style} shimmer />
      <SwapText text={text} style={style} phase />
      <PhaseText active>
        <Text style={[typography.headline, { color: colors.foregroundMuted }]}>Light in the letters</Text>
      </PhaseText>
      <Shimmer style={styles.bones}>
        <View style={[styles.bone, { backgroundColor: colors.secondary }]} />
        <View style={[styles.bone, styles.short, { backgroundColor: colors.secondary }]} />
      </Shimmer>
    </Section>
  );
}

/**
 * Too long for a narrow row, with its most telling part, the file's name, at the very end.
 */
const PATH = '/Users/ana/projects/mountains/src/plans/the-week-in-detail.md';

/**
 * The list of glyphs is taken from STEP_KINDS, so a new kind appears here by itself. 'look' is
 * added by hand, and as the marks are also the keys, it must not become a kind of its own there
 * without leaving this line.
 */
function Steps() {
  const steps = useStepStyles();
  // One value drives the glyph, label, chevron, aria-expanded and the folded part, so what is seen
  // and what a screen reader hears can't drift apart.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <Section title="Steps" stacked>
      <Pressable role="button" aria-expanded={isOpen} onPress={() => setIsOpen(!isOpen)} style={steps.row}>
        <KindGlyph mark="thought" open={isOpen} />
        <StepLabel text="Thought for 8 seconds" open={isOpen} />
        <DisclosureChevron open={isOpen} />
      </Pressable>
      <Collapsible open={isOpen}>
        <StepRail>
          <StepLabel text="First the trains, then the hut." />
          <StepLabel text="Snow may close the pass until June, so the way back needs a second look." />
        </StepRail>
      </Collapsible>
      <View style={steps.row}>
        <KindGlyph mark="fileChange" />
        <StepLabel text={PATH} keepEnd strong />
      </View>
      <View style={styles.glyphs}>
        {[...(Object.keys(STEP_KINDS) as PhaseKind[]), 'look' as const].map((mark) => (
          <KindGlyph key={mark} mark={mark} />
        ))}
      </View>
    </Section>
  );
}

/**
 * Shows two ways to unfold: Collapsible stays mounted and follows a flag, while Unfold is mounted
 * afresh for each showing.
 */
function Folds() {
  const [isOpen, setIsOpen] = useState(true);
  // At 0 nothing is drawn. Each press changes the key of Unfold, so React drops the old one and
  // mounts a new one, which starts from the beginning; without the key, a second press would just
  // change the words. 1 reads as 'once', 2 as '2 times'.
  const [run, setRun] = useState(0);
  const colors = useColors();
  const words = [typography.subtitle, { color: colors.foreground }];
  return (
    <Section title="Folding" stacked>
      <View style={styles.row}>
        <Choice label={isOpen ? 'Fold' : 'Unfold'} onPress={() => setIsOpen(!isOpen)} />
        <Choice label="Unfold another" onPress={() => setRun(run + 1)} />
      </View>
      <Collapsible open={isOpen}>
        <Text style={words}>
          Boots that have been worn before, a rain jacket with a hood, and food for two days. The stove stays warm, and the
          blankets go back on the shelf.
        </Text>
      </Collapsible>
      {run > 0 && (
        <Unfold key={run}>
          <Text style={words}>This came {run === 1 ? 'once' : `${run} times`}.</Text>
        </Unfold>
      )}
    </Section>
  );
}

/**
 * In milliseconds, the unit of the clock's time.
 */
const HOUR = 3_600_000;
/**
 * In hours, from this moment through 5 minutes (5 / 60) and 3 hours to 20 and 90 days. They serve
 * as keys too, so no age may stand here twice.
 */
const AGES = [0, 5 / 60, 3, 50, 24 * 20, 24 * 90];

function Clocks() {
  // Read once per draw and used for all lines. The ages are taken back from it, 3 hours being now
  // - 10,800,000, so the distance stays the same at each tick while the time on the first line
  // moves on.
  const now = useVisibleClock('second');
  const colors = useColors();
  // The digits style gives all figures the same width, so the line doesn't shift as the seconds
  // change.
  const words = [typography.footnote, styles.digits, { color: colors.foreground }];
  return (
    <Section title="Time">
      <Text style={words}>{writtenDate(now, { timeStyle: 'medium' })}</Text>
      {AGES.map((hours) => (
        <Text key={hours} style={words}>
          {formatAge(now - hours * HOUR, now)}
        </Text>
      ))}
    </Section>
  );
}

/** Busy rows cost no draw: the count of a development build stands still while they move. */
function ManyRows() {
  // Starts as false, so the fifty rows cost nothing until they are asked for.
  const [areShown, setAreShown] = useState(false);
  // A ref, because onRender runs after each commit of the rows: counting in state would draw the
  // component again and so feed its own count. Taking the rows away doesn't set it back.
  const draws = useRef(0);
  // A copy of the count from the moment of the press. To judge the motion, press, wait and press
  // again; the press draws this component too, which may itself add to the count.
  const [counted, setCounted] = useState(0);
  return (
    <Section title="Fifty busy rows" stacked>
      <View style={styles.row}>
        <Choice label={areShown ? 'Take away' : 'Show'} onPress={() => setAreShown(!areShown)} />
        <Choice label={`Draws: ${counted}`} onPress={() => setCounted(draws.current)} />
      </View>
      {areShown && (
        <Profiler id="rows" onRender={() => (draws.current += 1)}>
          {Array.from({ length: 50 }, (_, index) => {
            // Deals the kinds out in turn: with three of them, row index 4 gets 4 % 3 = 1, the
            // second. The fallback is there for the type, as the remainder stays within the list.
            const scene = CARD_KINDS[index % CARD_KINDS.length] ?? 'writing';
            return <OpenCard key={index} icon={file} title={`Row ${index + 1}`} detail="" busy={{ label: LABELS[scene], scene }} />;
          })}
        </Profiler>
      )}
    </Section>
  );
}

/**
 * The bones have a radius of 7, half their height of 14, which makes their ends round. 'short' is
 * listed after 'bone' and adds just a width.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.sm },
  glyphs: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  bones: { gap: spacing.sm },
  bone: { height: 14, borderRadius: 7 },
  short: { width: '60%' },
  digits: { fontVariant: ['tabular-nums'] },
});
