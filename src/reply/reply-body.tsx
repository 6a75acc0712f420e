/*
 * Turns a reply's text and phases into a plan of items and draws each as a `ReplyPart`. Once the
 * reply is no longer live, `foldWork` may gather its work under a single row, and the items it
 * names are either folded in place or left out. What differs between the two is whether this mount
 * saw the reply live. Those memories live in state of `Body`, which is thrown away whenever the
 * reply enters a new round.
 */
import { memo, useState, type ComponentProps } from 'react';

import { Unfold } from '@/controls/collapsible';
import { STEP_ROW_BLEED } from '@/controls/step/step-line';
import type { Phase } from '@/message/phases';
import type { FadePace } from '@/prose/fade-clock';
import { useMessageFields } from '@/secure/fields-provider';

import { createFieldGate } from './field-gate';
import { usePastEdits } from './latest-edits';
import { createPartArrivals } from './part-arrivals';
import { layOutParts } from './part-layout';
import { hasCard } from './phase-cards';
import type { RenderItem } from './render-item';
import { ReplyPart } from './reply-part';
import { createRounds } from './reply-rounds';
import { useSteadyPlan } from './steady-plan';
import { WorkedRow } from './work-log/worked-row';
import { foldWork } from './worked-fold';

interface Props {
  messageId: string;
  /** Names this edition of the reply. */
  edition?: string;
  /** Null in a chat that has no thread yet. */
  threadId: string | null;
  /** The text and the steps shown so far. */
  content: string;
  phases: readonly Phase[];
  /** The reply is still arriving. */
  live: boolean;
  /** Words are appearing. */
  writing: boolean;
  /** Every word that has arrived is to be seen. */
  caughtUp: boolean;
  pace: FadePace;
  status?: string;
  durationMs?: number;
}

/** What a reply says and does. */
export const ReplyBody = memo(function ReplyBody(props: Props) {
  const [roundOf] = useState(createRounds);
  // A new key remounts `Body`, which resets `wasLive`, the field gate and the arrivals together.
  // That is how a finished reply that is written anew can fold its work in view again.
  return <Body key={roundOf(props)} {...props} />;
});

function Body({ messageId, edition = messageId, threadId, content, phases, live, writing, caughtUp, pace, status, durationMs }: Props) {
  const isPastEdit = usePastEdits(messageId);
  const fields = useMessageFields(edition);
  const [isReached] = useState(createFieldGate);
  const fieldAt = (own: number) => {
    const field = fields?.get(own);
    // A field before a known phase is reached at once. One at `phases.length` has no phase after
    // it yet, so it waits for `caughtUp`; the gate goes by the ask's id, so the field stays when
    // more words arrive.
    if (!field || !isReached(field.ask.id, caughtUp || own < phases.length)) return null;
    return field.outcome === 'open' ? 'open' : 'closed';
  };
  const plan = useSteadyPlan(content, phases, { working: live && !writing, live, isPastEdit, fieldAt });
  // Keeps the value of the first render, so it stays true after the reply ends.
  const [wasLive] = useState(live);
  const [noteArrivals] = useState(createPartArrivals);

  const fold = live ? null : foldWork(plan, { content, phases, status, durationMs, messageId });
  // Work that was seen under way folds in place; that of an old reply is not there at all.
  const isGone = ({ key }: RenderItem) => fold !== null && !wasLive && fold.keys.has(key);
  // Arrivals are made from this list but read back by index after `layOutParts`, so the layout
  // must keep its order and length.
  const drawn = plan.filter((item) => !isGone(item) && (item.type !== 'card' || hasCard(item.phase)));
  const arrivals = noteArrivals(content.length, drawn, live);
  // Skips a live run without phases, which only waits. For a plan of `text-0` and such a run, the
  // text is the growing item. This looks at `plan`, so a card that is not drawn can be picked, and
  // then no part grows.
  const growing = live ? plan.findLast((item) => item.type !== 'run' || !item.live || item.phases.length > 0) : undefined;
  const handedOver = phases.flatMap((phase) => (phase.kind === 'presented' ? phase.files : []));
  // Undefined stays equal between renders, where a new empty array would count as a changed prop
  // for every text.
  const files = handedOver.length > 0 ? handedOver : undefined;

  return (
    <>
      {fold && <FoldedWork key="worked" fold={fold} unfolds={wasLive} messageId={messageId} threadId={threadId} />}
      {layOutParts(drawn, fold).map(({ item, folded, gap }, index) => {
        // Only the plan card gets the whole phase list and the status, so the other parts see no
        // changed prop when these two change.
        const isPlan = item.type === 'card' && item.phase.kind === 'plan';
        return (
          <ReplyPart
            key={item.key}
            item={item}
            gap={gap}
            folded={folded}
            messageId={messageId}
            edition={edition}
            threadId={threadId}
            live={live}
            arriving={arrivals[index]?.arriving ?? false}
            growing={item === growing}
            cutOff={status === 'stopped' && item === plan.at(-1)}
            fresh={arrivals[index]?.fresh ?? false}
            pace={item === growing ? pace : undefined}
            files={item.type === 'text' ? files : undefined}
            phases={isPlan ? phases : undefined}
            status={isPlan ? status : undefined}
          />
        );
      })}
    </>
  );
}

interface FoldedWorkProps extends ComponentProps<typeof WorkedRow> {
  /** Opens in step with the work that closes. */
  unfolds: boolean;
}

/**
 * The unfolding is for work that closes on screen at the same time. In an old reply nothing
 * closes, so the row stands there from the start.
 */
function FoldedWork({ unfolds, ...work }: FoldedWorkProps) {
  const row = <WorkedRow {...work} />;
  return unfolds ? <Unfold bleed={STEP_ROW_BLEED}>{row}</Unfold> : row;
}
