import { UiBlock } from '@/blocks/ui-block';
import { DiagramCard } from '@/charts/diagrams/diagram-card';
import { CodeSessionGroup } from '@/code/sessions/code-session-group';
import { LinkedMediaView } from '@/media/linked-media-view';
import type { Phase } from '@/message/phases';
import type { FadePace } from '@/prose/fade-clock';
import { useMessageFields } from '@/secure/fields-provider';
import { SecureField } from '@/secure/secure-field';

import type { SavedFile } from './local-files';
import { LocalProse } from './local-prose';
import { PhaseCard } from './phase-cards';
import type { RenderItem } from './render-item';
import { StepRun } from './steps/step-run';

export interface PartContentProps {
  item: RenderItem;
  messageId: string;
  /** Names this edition of the reply. */
  edition: string;
  /** Null in a chat that has no thread yet. */
  threadId: string | null;
  /** The reply is arriving. */
  live: boolean;
  /** The part came while the reply did. */
  arriving: boolean;
  /** It is the part that grows, at the end of a live reply. */
  growing: boolean;
  /** The reply was stopped in it. */
  cutOff?: boolean;
  /** Its words come before the person's eyes. */
  fresh: boolean;
  pace?: FadePace;
  /** The files that the reply handed over. */
  files?: readonly SavedFile[];
  /** All phases of the reply and its status, for a plan. */
  phases?: readonly Phase[];
  status?: string;
}

/** Draws a part of a reply by its type. */
export function PartContent({ item, ...rest }: PartContentProps) {
  const { messageId, edition, threadId, live, arriving, growing, cutOff, fresh, pace, files, phases, status } = rest;
  switch (item.type) {
    case 'text':
      return (
        <LocalProse
          id={`${messageId}:${item.start}`}
          threadId={threadId}
          saved={files}
          text={item.text}
          live={growing}
          cutOff={cutOff}
          reveal={growing}
          fresh={fresh}
          pace={pace}
        />
      );
    case 'run':
      return <StepRun phases={item.phases} live={item.live} activity={item.activity} />;
    case 'card':
      if (item.group) return <CodeSessionGroup phases={item.group} threadId={threadId} />;
      return <PhaseCard phase={item.phase} {...{ messageId, threadId, live, arriving, phases, status }} />;
    case 'ui': {
      const { source, start, closed } = item;
      return <UiBlock {...{ threadId, messageId, edition, source, start, closed, live }} settled={!live} />;
    }
    case 'diagram':
      return <DiagramCard source={item.source} closed={item.closed} live={growing} />;
    case 'media':
      return <LinkedMediaView media={item.media} />;
    case 'field':
      return <FieldAt edition={edition} place={item.index} />;
  }
}

function FieldAt({ edition, place }: { edition: string; place: number }) {
  const field = useMessageFields(edition)?.get(place);
  return field ? <SecureField field={field} /> : null;
}
