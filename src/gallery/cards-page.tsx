import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { RowNearContext } from '@/foundation/visibility';
import { useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import type { Mode } from '@/reply/live-mark/engine';
import { LiveKorvuMark } from '@/reply/live-mark/live-korvu-mark';
import { LiveMark } from '@/reply/live-mark/live-mark';
import { UNIT_NAMES, UNITS, useChooseUnits, useUnits } from '@/reply/weather/units';
import { WeatherCard } from '@/reply/weather/weather-card';

import { Choice, Section, Stage } from './stage';
import { LITTLE_WEATHER, WEATHERS } from './weather-samples';

/** The mark of a working reply, and the cards that replies hold. */
export default function CardsPage() {
  return (
    <Stage>
      <Marks />
      <Weather />
    </Stage>
  );
}

const LOOKS = ['waiting', 'working', 'leaving'] as const;

function Marks() {
  const { foreground } = useColors();
  const [mode, setMode] = useState<Mode>('logo');
  const [look, setLook] = useState<(typeof LOOKS)[number]>('waiting');
  const [isNear, setIsNear] = useState(true);
  return (
    <Section title="Live mark" stacked>
      <View style={styles.row}>
        <Choice label={mode === 'logo' ? 'To dots' : 'To logo'} onPress={() => setMode(mode === 'logo' ? 'dots' : 'logo')} />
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
            <LiveMark key={String(dotsOnly)} waiting={look === 'waiting'} leaving={look === 'leaving'} dotsOnly={dotsOnly} />
          ))}
        </View>
      </RowNearContext>
    </Section>
  );
}

const KINDS = Object.keys(WEATHERS);

function Weather() {
  const [kind, setKind] = useState('day');
  const [isMaking, setIsMaking] = useState(false);
  const units = useUnits();
  const chooseUnits = useChooseUnits();
  const phase = WEATHERS[kind] ?? LITTLE_WEATHER;
  return (
    <Section title="Weather" stacked>
      <View style={styles.row}>
        {[...KINDS, 'little'].map((name) => (
          <Choice key={name} label={name} chosen={name === kind} onPress={() => setKind(name)} />
        ))}
        {UNITS.map((choice) => (
          <Choice key={choice} label={UNIT_NAMES[choice]} chosen={choice === units} onPress={() => chooseUnits(choice)} />
        ))}
        <Choice label="Making" chosen={isMaking} onPress={() => setIsMaking(!isMaking)} />
      </View>
      <WeatherCard phase={isMaking ? { kind: 'weather', pending: true } : phase} />
    </Section>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.md },
});
