/*
 * Shows the steps of a reply in the states they can be in, all from the samples in
 * `steps-samples`. Most sections are fixed: they hand phases to `StepRun`, `PlanCard` or the work
 * log with `live` off. `LiveRun` and `Rolling` keep state of their own and move on with each
 * press. `SourcesViewerHost` stands once at the end of the stage, beside the sections and not
 * within one.
 */
import { useState } from 'react';
import { View } from 'react-native';

import { useColors } from '@/foundation/theme/theme';
import type { Phase } from '@/message/phases';
import { PlanCard } from '@/reply/steps/plan-card';
import { RollBox } from '@/reply/steps/roll-box';
import { RollText } from '@/reply/steps/roll-text';
import { SourcesViewerHost } from '@/reply/steps/sources-viewer-host';
import { StepRun } from '@/reply/steps/step-run';
import { WorkLog } from '@/reply/work-log/work-log-screen';
import { WorkedRow } from '@/reply/work-log/worked-row';

import { Choice } from './choice';
import { Section, Stage } from './stage';
import { ENDED_PLAN, PLAN, PLANNED, SCRIPT, SETTLED, TOLD } from './steps-samples';

/** The work in replies: under way, finished, told, planned and put away. */
export default function StepsPage() {
  return (
    <Stage>
      <LiveRun />
      <Rolling />
      {SETTLED.map(([title, phases]) => (
        <Section key={title} title={title} stacked>
          <View>
            <StepRun phases={phases} live={false} />
          </View>
        </Section>
      ))}
      <Section title="Told as a coding tool does" stacked>
        {TOLD.map((phases, index) => (
          <View key={index}>
            <StepRun phases={phases} live={false} told />
          </View>
        ))}
      </Section>
      <Section title="Spread" stacked>
        <View>
          <StepRun phases={SCRIPT} live={false} spread />
        </View>
      </Section>
      <Plans />
      <Log />
      <SourcesViewerHost />
    </Stage>
  );
}

/** Takes a run through its life, step by step. */
function LiveRun() {
  const [steps, setSteps] = useState(0);
  const [isLive, setIsLive] = useState(true);
  // Serves as the key of the run below. A new number makes React throw the old `StepRun` away with
  // all its inner state, which setting `steps` to 0 would not do.
  const [life, setLife] = useState(0);
  // Only the newest phase is pending, and only while the run is live. With `steps` at 3, thought
  // and search are done and the fetch is pending; "Settle" makes it done too. Pending goes on a
  // copy, since the samples are shared with other sections. `steps` has no upper end: from 10 on,
  // the nine phases all stand as done.
  const phases = SCRIPT.slice(0, steps).map((phase, index): Phase => (isLive && index === steps - 1 ? { ...phase, pending: true } : phase));
  const begin = () => {
    setSteps(0);
    setIsLive(true);
    setLife(life + 1);
  };
  // Before the first step the list is empty, so `at(-1)` gives undefined and the run is live
  // without an activity.
  return (
    <>
      <Section title="A run">
        <Choice label="Next step" onPress={() => setSteps(steps + 1)} />
        <Choice label={isLive ? 'Settle' : 'Go on'} onPress={() => setIsLive(!isLive)} />
        <Choice label="Begin again" onPress={begin} />
      </Section>
      <View key={life}>
        <StepRun phases={phases} live={isLive} activity={isLive ? phases.at(-1) : undefined} />
      </View>
    </>
  );
}

/**
 * Words that are hard to roll: a shared ending, right-to-left script, emoji made of several code
 * points, a line too long for the screen, and text without spaces.
 */
const LINES = [
  'Searching the web',
  'Searched the web',
  'Checking the weather in القاهرة',
  'Read 👨‍👩‍👧‍👦 notes in 🇵🇹',
  'Looked through all the mail of the last three weeks for everything that was said about the walk',
  '検索しました',
];

function Rolling() {
  const [at, setAt] = useState(0);
  // One object for all three, so that they roll at the same moment and can be compared. `at` stays
  // in range through the remainder: after index 5 comes 0.
  const line = { text: LINES[at] ?? '', style: { color: useColors().foreground } };
  return (
    <Section title="Rolling words" stacked>
      <Choice label="Roll" onPress={() => setAt((at + 1) % LINES.length)} />
      <RollText {...line} />
      <RollBox {...line} clip />
      <RollBox {...line} keepEnd shimmer />
    </Section>
  );
}

function Plans() {
  // Only "complete" gets the plan with an end time, and only "streaming" is live. "stopped"
  // therefore has the same unfinished plan as "streaming", without being live.
  return (
    <Section title="Plans" stacked>
      {(['streaming', 'stopped', 'complete'] as const).map((status) => (
        <View key={status}>
          <PlanCard
            plan={status === 'complete' ? ENDED_PLAN : PLAN}
            phases={PLANNED}
            live={status === 'streaming'}
            status={status}
          />
        </View>
      ))}
    </Section>
  );
}

/**
 * Cuts `SCRIPT` at 4, so that each phase falls into exactly one of the two runs, with text before,
 * between and after them.
 */
const WORK = [
  { type: 'text', key: 'a', text: 'Let me find out how long it takes to walk from Lisbon to Porto.', start: 0 },
  { type: 'run', key: 'b', phases: SCRIPT.slice(0, 4), live: false },
  { type: 'text', key: 'c', text: 'There is a **marked path** all the way: the Portuguese Way.\n\n- 380 km\n- 18 days', start: 70 },
  { type: 'run', key: 'd', phases: SCRIPT.slice(4), live: false },
  { type: 'text', key: 'e', text: 'That is all I need.', start: 90 },
] as const;

function Log() {
  // The row and the opened list get the same fold, and so show the same work. The list has a fixed
  // height, as it stands inside a page that scrolls itself.
  const log = { fold: { label: 'Cooked for 1m 12s', work: WORK, keys: new Set<string>() }, messageId: 'm', threadId: null };
  return (
    <Section title="Put away, and the list that it opens" stacked>
      <WorkedRow {...log} />
      <View style={{ height: 700 }}>
        <WorkLog {...log} />
      </View>
    </Section>
  );
}
