/*
 * Shows project icons, session cards, a permission card and the code cards of a call. The first
 * three are fed with samples made here; the cards of the call come from useVoiceCodeCards, so that
 * section has something to draw only when the hook returns cards. Page state is small: whether the
 * permission was answered, and the height that the call cards report.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';

import { ApprovalCard, type Approval } from '@/code/asks/approval-card';
import type { CodeSession, SessionState } from '@/code/sessions/code-session';
import { ProjectIcon } from '@/code/sessions/project-icon';
import { SessionCard } from '@/code/sessions/session-card';
import { Clock, footOf, Mark, Progress, UNDER_WAY } from '@/code/sessions/session-pieces';
import type { Project } from '@/code/relay/fetch-project';
import { useVoiceCodeCards } from '@/voice/use-voice-code-cards';
import { PullCardFace } from '@/pulls/card/pull-card-face';
import { VoiceCodeCards } from '@/voice/voice-code-cards';

import { Section, Stage } from './stage';

/**
 * Runs from no project at all, through glyph, emoji and letters, to a picture with cut-off data.
 * Four entries share a name, so the list is keyed by index, which holds as long as its order is
 * fixed.
 */
const FACES: (Project | undefined)[] = [
  undefined,
  { name: 'Kitchen garden', face: { kind: 'glyph', name: 'leaf' } },
  { name: 'Kitchen garden', face: { kind: 'glyph', name: 'nothing-like-it' } },
  { name: 'Kitchen garden', face: { kind: 'emoji', emoji: '🌱' } },
  { name: 'Kitchen garden', face: { kind: 'letters', text: 'kg1' } },
  { name: 'Broken picture', icon: 'data:image/png;base64,AAAA' },
];

/**
 * The state is also the session's id, the key of its card and its accessibility label, so each may
 * stand here only once.
 */
const STATES: SessionState[] = ['asked', 'working', 'waiting', 'finished', 'failed', 'stopped', 'declined'];

/**
 * The times are counted from the moment of the call, so each drawing starts the session afresh at
 * 4 000 000 ms ago, about 1 h 6 min 40 s. Only 'failed' gets an error: for the other states the
 * spread is of false, which adds no field.
 */
const sessionIn = (state: SessionState): CodeSession => ({
  id: state,
  state,
  title: 'Let the ferry times follow the tide, also in the winter timetable',
  computer: { name: 'Studio Mac', platform: 'macos' },
  startedAt: Date.now() - 4_000_000,
  settledAt: Date.now(),
  steps: ['Running npm test'],
  work: { files: 3, commands: 1 },
  ...(state === 'failed' && { error: 'The tests of the winter timetable can’t be run on this computer.' }),
});

/**
 * Only the starting point: the page spreads it and puts its own answered after it, so the state
 * wins over the false given here.
 */
const COMMAND: Approval = {
  kind: 'command',
  detail: 'git push --force-with-lease origin "winter timetable" && npm run deploy -- --to harbour # now',
  reason: 'The new times begin tomorrow morning, before anybody is at the harbour.',
  answered: false,
};

export default function CodePage() {
  // Goes one way. Once answered, the card stays so until the page is opened again.
  const [answered, setAnswered] = useState(false);
  const cards = useVoiceCodeCards('any');
  // Stays 0 until VoiceCodeCards calls onHeight, and is printed in the section's title.
  const [height, setHeight] = useState(0);
  return (
    <Stage>
      <Section title="Faces of projects">
        <View style={{ flexDirection: 'row', gap: 10 }}>
          {FACES.map((project, index) => (
            <ProjectIcon key={index} project={project} size={30} />
          ))}
        </View>
      </Section>
      <Section stacked title="Code sessions">
        <SessionCard loading />
        {STATES.map((state) => {
          // Made once per state and passed to the clock, the progress and the foot, so all parts
          // of a card speak of the same times. States in UNDER_WAY get a progress line, the others
          // the foot that footOf makes.
          const session = sessionIn(state);
          return (
            <SessionCard
              key={state}
              face={<ProjectIcon project={{ name: 'Ferry times' }} size={30} />}
              title={session.title}
              detail="Ferry times · Studio Mac · Wade 3"
              time={<Clock session={session} />}
              mark={<Mark state={state} />}
              foot={UNDER_WAY.has(state) ? <Progress session={session} /> : footOf(session)}
              accessibilityLabel={state}
            />
          );
        })}
      </Section>
      <Section stacked title="A permission">
        <ApprovalCard approval={{ ...COMMAND, answered }} answerable answer={() => setAnswered(true)} />
      </Section>
      <Section stacked title={`In a call (${height} points)`}>
        {cards ? (
          <VoiceCodeCards
            cards={cards}
            drawPull={(pull, open) => <PullCardFace pull={pull} open={open} />}
            onOpenPull={() => {}}
            onHeight={setHeight}
          />
        ) : (
          <Text>Say “show session” first.</Text>
        )}
      </Section>
    </Stage>
  );
}
