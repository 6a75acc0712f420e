import type { ReactNode } from 'react';

import type { Phase, PhaseKind, PhaseOf } from '@/chat/phases';

import { imageLimitBlock } from './limit-sentinel';
import { QuestionCard } from './question-card';
import { LimitBlockCard } from './reply-error';
import { SteerMessage } from './steer-message';

interface CardProps<K extends PhaseKind> {
  phase: PhaseOf<K>;
  messageId: string;
  /** Null in a chat that has no thread yet. */
  threadId: string | null;
  /** The reply is arriving. */
  live: boolean;
  /** The card came while the reply did. */
  arriving: boolean;
}

type Cards = { [K in PhaseKind]?: (props: CardProps<K>) => ReactNode };

/** The card of each kind of phase. A kind that is not here draws nothing. */
const CARDS: Cards = {
  image({ phase }) {
    const block = phase.pending ? null : imageLimitBlock(phase);
    return block && <LimitBlockCard block={block} />;
  },
  question: (props) => <QuestionCard {...props} />,
  steer: ({ phase }) => <SteerMessage content={phase.content} />,
};

export function PhaseCard(props: CardProps<PhaseKind>) {
  const draw = CARDS[props.phase.kind] as ((props: CardProps<PhaseKind>) => ReactNode) | undefined;
  return draw?.(props) ?? null;
}

/** Whether a phase has anything to show as a card. */
export const hasCard = ({ kind }: Phase) => kind in CARDS;
