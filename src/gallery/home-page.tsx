/*
 * Draws the greeting and the suggestion rows of a new chat. Two presses steer the greeting: one
 * flips temporary, the other hands the current pick to rollGreeting and stores what comes back.
 */
import { useState } from 'react';

import { Greeting } from '@/home/page/greeting';
import { rollGreeting } from '@/home/page/greetings';
import { SUGGESTION_ICONS } from '@/home/page/suggestion-glyphs';
import { PendingRow, SuggestionRow } from '@/home/page/suggestion-row';

import { Choice } from './choice';
import { Section, Stage } from './stage';

/**
 * Stands in for onPick and onDismiss, so the rows here change no state.
 */
const nothing = () => {};

/** What the page of a new chat is made of. */
export default function HomePieces() {
  // The arrow makes React roll once, at mount; flipping temporary then keeps the same pick.
  const [pick, setPick] = useState(() => rollGreeting());
  const [temporary, setTemporary] = useState(false);
  return (
    <Stage>
      <Section title="Greeting">
        <Choice label="Temporary" chosen={temporary} onPress={() => setTemporary(!temporary)} />
        <Choice label="Another" onPress={() => setPick(rollGreeting(pick))} />
      </Section>
      <Greeting pick={pick} temporary={temporary} />
      <Section title="A suggestion to come, and one by each icon" stacked>
        <PendingRow />
        {SUGGESTION_ICONS.map((icon) => (
          <SuggestionRow key={icon} icon={icon} prompt={`Ask for the ${icon}`} delay={0} onPick={nothing} onDismiss={nothing} interactive={false} />
        ))}
      </Section>
    </Stage>
  );
}
