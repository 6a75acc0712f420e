/*
 * Draws four sections of samples: the live marks, weather cards, requests for a computer, and the
 * stats line under a reply. CardsPage only lists the sections. Each that can be switched keeps its
 * own state, so pressing a button in one redraws none of the others. The samples are constants at
 * module level or come from the weather samples, and what the pieces would find around them in a
 * chat is supplied through contexts: nearness, the open request and the stats terms. Only the
 * units of weather are read and chosen through hooks from outside the page.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ComputerRequest } from '@/code/computer-request/computer-request';
import { ComputerRequestsContext } from '@/code/computer-request/requests-context';
import { useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import { RowNearContext } from '@/foundation/visibility';
import { CheckpointMenu } from '@/reply/checkpoint-menu';
import type { Mode } from '@/reply/live-mark/engine';
import { LiveKorvuMark } from '@/reply/live-mark/live-korvu-mark';
import { LiveMark } from '@/reply/live-mark/live-mark';
import { StatsLine } from '@/reply/stats/stats-line';
import { StatsTermsContext } from '@/reply/stats/stats-terms';
import { UNIT_NAMES, UNITS, useChooseUnits, useUnits } from '@/weather/units';
import { WeatherCard } from '@/weather/weather-card';

import { Choice } from './choice';
import { Section, Stage } from './stage';
import { LITTLE_WEATHER, WEATHERS } from './weather-samples';

/** The mark of a working reply, and the cards that replies hold. */
export default function CardsPage() {
  return (
    <Stage>
      <Marks />
      <Weather />
      <Computers />
      <Stats />
    </Stage>
  );
}

/**
 * The names are at once the labels of the buttons and the values of the look. 'working' has no
 * prop of its own: it is the case where both waiting and leaving are false.
 */
const LOOKS = ['waiting', 'working', 'leaving'] as const;

function Marks() {
  const { foreground } = useColors();
  const [mode, setMode] = useState<Mode>('logo');
  const [look, setLook] = useState<(typeof LOOKS)[number]>('waiting');
  // Goes to the marks by two ways, as the value of RowNearContext and, turned round, as paused on
  // the LiveKorvuMark. Both must come from this one state, or part of the row would run on while
  // "Off screen" is lit.
  const [isNear, setIsNear] = useState(true);
  return (
    <Section title="Live mark" stacked>
      <View style={styles.row}>
        <Choice
          label={mode === 'logo' ? 'To dots' : 'To logo'}
          onPress={() => setMode(mode === 'logo' ? 'dots' : 'logo')}
        />
        {LOOKS.map((name) => (
          <Choice key={name} label={name} chosen={name === look} onPress={() => setLook(name)} />
        ))}
        <Choice label="Off screen" chosen={!isNear} onPress={() => setIsNear(!isNear)} />
      </View>
      <RowNearContext value={isNear}>
        <View style={styles.row}>
          {[160, 48, 20].map((size) => (
            <LiveKorvuMark key={size} mode={mode} size={size} color={foreground} paused={!isNear} />
          ))}
          {[false, true].map((dotsOnly) => (
            <LiveMark
              key={String(dotsOnly)}
              waiting={look === 'waiting'}
              leaving={look === 'leaving'}
              dotsOnly={dotsOnly}
            />
          ))}
        </View>
      </RowNearContext>
    </Section>
  );
}

/**
 * Taken from the samples themselves, so a sample added to WEATHERS gets its button without a
 * change here.
 */
const KINDS = Object.keys(WEATHERS);

function Weather() {
  // Holds the name of a sample, or 'little', which is added to the row of buttons by hand.
  const [kind, setKind] = useState('day');
  const [isMaking, setIsMaking] = useState(false);
  const units = useUnits();
  const chooseUnits = useChooseUnits();
  // A kind that is not a key of WEATHERS ends at LITTLE_WEATHER, and that is how the button
  // 'little' gets its card. While "Making" is on, a pending phase takes the place of this one, but
  // the kind is kept and comes back afterwards.
  const phase = WEATHERS[kind] ?? LITTLE_WEATHER;
  return (
    <Section title="Weather" stacked>
      <View style={styles.row}>
        {[...KINDS, 'little'].map((name) => (
          <Choice key={name} label={name} chosen={name === kind} onPress={() => setKind(name)} />
        ))}
        {UNITS.map((choice) => (
          <Choice
            key={choice}
            label={UNIT_NAMES[choice]}
            chosen={choice === units}
            onPress={() => chooseUnits(choice)}
          />
        ))}
        <Choice label="Making" chosen={isMaking} onPress={() => setIsMaking(!isMaking)} />
      </View>
      <WeatherCard phase={isMaking ? { kind: 'weather', pending: true } : phase} />
    </Section>
  );
}

const REQUEST = {
  kind: 'computer',
  reason: 'To look for last summer’s photos in your Pictures folder.',
  device: 'Studio Mac',
} as const;
/**
 * openIn equals the messageId of three of the four cards below. The second card says "older", so
 * it shows a request whose message is not the one named here.
 */
const REQUESTS = { chatKey: 'gallery', threadId: 'gallery', openIn: 'open' };

function Computers() {
  return (
    <Section title="Requests for a computer" stacked>
      <ComputerRequestsContext value={REQUESTS}>
        <ComputerRequest phase={REQUEST} messageId="open" />
        <ComputerRequest phase={REQUEST} messageId="older" />
        <ComputerRequest phase={{ ...REQUEST, decision: 'allowed' }} messageId="open" />
        <ComputerRequest phase={{ ...REQUEST, decision: 'denied' }} messageId="open" />
      </ComputerRequestsContext>
    </Section>
  );
}

const TERMS = { pool: 20, multiplier: 1 };

/** With less and less room. */
function Stats() {
  const [isDone, setIsDone] = useState(true);
  // Finished, the line gets 1234 tokens, 125 000 ms (2 min 5 s) and a cost. Unfinished, the object
  // is empty and the spread passes no props at all, not zeros.
  const figures = isDone ? { outputTokens: 1234, durationMs: 125_000, usageCost: 0.05 } : {};
  return (
    <Section title="What a reply took" stacked>
      <Choice label={isDone ? 'Begin again' : 'Finish'} onPress={() => setIsDone(!isDone)} />
      <StatsTermsContext value={TERMS}>
        {[320, 200, 100].map((width) => (
          <View key={width} style={[styles.actions, { width }]}>
            <CheckpointMenu onBranch={nothing} onRollback={nothing} />
            <StatsLine {...figures} />
          </View>
        ))}
      </StatsTermsContext>
    </Section>
  );
}

/**
 * Stands below Stats, which is fine because Stats reads it while drawing, when the whole module
 * has already run.
 */
const nothing = () => {};

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', alignItems: 'center' },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.md },
});
