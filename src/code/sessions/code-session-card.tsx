/*
 * Draws the card of one session, from the phase in the reply and the live session that its
 * `taskId` leads to. What the session says comes first, and the phase fills in where it is silent.
 * The card offers Start while the session is asked for, and Open afterwards if there is a link
 * that can be opened. Both go through the same `act`, which guards against a double tap.
 */
import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import { memo, useState } from 'react';

import { PillButton } from '@/controls/pill-button';
import { useSecondTap } from '@/foundation/second-tap';
import type { PhaseOf } from '@/message/phases';

import { openSession } from './open-session';
import { SessionCard } from './session-card';
import { Clock, FootText, footOf, Mark, openableLink, Progress, StartButton, UNDER_WAY, UNNAMED } from './session-pieces';
import { useCodeSession } from './use-code-sessions';
import { useSessionFace } from './use-session-face';

const NEXT = { sf: 'chevron.right', fallback: IconChevronRight } as const;

export type SessionPhase = Pick<PhaseOf<'code'>, 'taskId' | 'title' | 'device'>;

/** Follows a code session that a reply has started. */
export const CodeSessionCard = memo(function CodeSessionCard({ phase }: { phase?: SessionPhase }) {
  // `undefined` means not known yet and draws a loading card; `null` means that the session is no
  // longer followed.
  const session = useCodeSession(phase?.taskId);
  const face = useSessionFace(session);
  // Passed to the foot only while the session is asked for, so an old refusal doesn't outlast the
  // start.
  const [refusal, setRefusal] = useState<string>();
  // Once there was something to show, the card shows what there is.
  const [hasSettled, setHasSettled] = useState(false);
  const waits = !session || session.state === 'starting' || !face;
  // Setting state while rendering makes React render again at once, and the check of `hasSettled`
  // keeps that from looping. It is never set back, so a session that returns to `starting` doesn't
  // bring the loading look back.
  if (!waits && !hasSettled) setHasSettled(true);
  const isAsked = session?.state === 'asked';
  // Hooks must run in the same order each time, so this stands before the early returns.
  const act = useSecondTap(isAsked ? 'start' : 'open');

  if (!phase || session === undefined) return <SessionCard loading />;
  if (session === null) {
    const title = phase.title || UNNAMED;
    return (
      <SessionCard
        face={face}
        title={title}
        detail={phase.device ?? 'Dovra Code'}
        foot={<FootText text="No longer followed" />}
        accessibilityLabel={`${title}, no longer followed`}
      />
    );
  }

  const title = session.title || phase.title || UNNAMED;
  const computer = session.computer?.name ?? phase.device;
  const link = openableLink(session);
  // Without a link there is neither an Open button nor a press on the card.
  const open = link === undefined ? undefined : () => act(() => openSession(link));
  const hasStarted = !isAsked && session.state !== 'declined';
  return (
    <SessionCard
      loading={waits && !hasSettled}
      face={face}
      title={title}
      detail={[session.project, computer, session.model].filter(Boolean).join(' · ')}
      time={hasStarted && <Clock session={session} />}
      mark={hasStarted && <Mark state={session.state} />}
      foot={UNDER_WAY.has(session.state) ? <Progress session={session} /> : footOf(session, isAsked ? refusal : undefined)}
      actions={
        isAsked ? (
          <StartButton session={session} act={act} onRefused={setRefusal} />
        ) : (
          open && <PillButton glass label="Open" trailing={NEXT} onPress={open} />
        )
      }
      onOpen={open}
      accessibilityLabel={`${title}, ${computer ?? 'Dovra Code'}`}
    />
  );
});
