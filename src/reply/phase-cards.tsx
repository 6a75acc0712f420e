import type { ReactNode } from 'react';

import { imageLimitBlock } from '@/message/limit-sentinel';
import { ChartCard } from '@/charts/chart-card';
import { CodeSessionCard } from '@/code/sessions/code-session-card';
import { ComputerRequest } from '@/code/computer-request/computer-request';
import { DocumentPhase } from '@/files/documents/document-phase';
import { PythonFiles } from '@/files/python-files';
import { HtmlPhase } from '@/files/visuals/html-phase';
import { FoundImages } from '@/media/found-images';
import type { Phase, PhaseKind, PhaseOf } from '@/message/phases';
import { ChatPullCard } from '@/pulls/card/chat-pull-card';
import { AppSuggestion } from '@/store/app-suggestion';
import { WeatherCard } from '@/weather/weather-card';

import { PaintedImages } from './painted-images';
import { ProjectSuggestion } from './project-suggestion';
import { QuestionCard } from './question-card';
import { LimitBlockCard } from './reply-error';
import { SteerMessage } from './steer-message';
import { PlanCard } from './steps/plan-card';

interface CardProps<K extends PhaseKind> {
  phase: PhaseOf<K>;
  messageId: string;
  /** Null in a chat that has no thread yet. */
  threadId: string | null;
  /** The reply is arriving. */
  live: boolean;
  /** The card came while the reply did. */
  arriving: boolean;
  /** All phases of the reply and its status, for a plan. */
  phases?: readonly Phase[];
  status?: string;
}

type Cards = { [K in PhaseKind]?: (props: CardProps<K>) => ReactNode };

/** The card of each kind of phase. A kind that is not here takes no room. */
const CARDS: Cards = {
  document: (props) => <DocumentPhase {...props} />,
  html: (props) => <HtmlPhase {...props} />,
  image({ phase, threadId, arriving }) {
    const block = imageLimitBlock(phase);
    return block ? <LimitBlockCard block={block} isNews={arriving} /> : <PaintedImages phase={phase} threadId={threadId} />;
  },
  imageSearch: ({ phase, live }) => <FoundImages phase={phase} live={live} />,
  presented: ({ phase }) => <PythonFiles files={phase.files} />,
  python: ({ phase }) => phase.files && <PythonFiles files={phase.files} />,
  integrationSuggestion: ({ phase }) => <AppSuggestion phase={phase} />,
  plan: ({ phase, phases = [], live, status }) => (
    <PlanCard plan={phase} phases={phases} live={live} status={status} />
  ),
  projectSuggestion: (props) => <ProjectSuggestion {...props} />,
  question: (props) => <QuestionCard {...props} />,
  steer: ({ phase }) => <SteerMessage content={phase.content} />,
  weather: ({ phase }) => <WeatherCard phase={phase} />,
  chart: ({ phase }) => <ChartCard chart={phase.chart} pending={phase.pending} />,
  code: ({ phase }) => (phase.pull ? <ChatPullCard pull={phase.pull} /> : <CodeSessionCard phase={phase} />),
  computer: ({ phase, messageId }) => <ComputerRequest phase={phase} messageId={messageId} />,
};

export function PhaseCard(props: CardProps<PhaseKind>) {
  const draw = CARDS[props.phase.kind] as ((props: CardProps<PhaseKind>) => ReactNode) | undefined;
  return draw?.(props) ?? null;
}

/** Whether there is anything to draw. A painting that came to nothing is told in the reply's own words. */
export function hasCard(phase: Phase): boolean {
  if (phase.kind !== 'image') return Object.hasOwn(CARDS, phase.kind);
  return phase.pending === true || (phase.images?.length ?? 0) > 0 || imageLimitBlock(phase) !== null;
}
