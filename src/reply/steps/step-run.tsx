import { memo, useState } from 'react';

import { Unfold } from '@/controls/collapsible';
import { STEP_ROW_BLEED } from '@/controls/step/step-line';

import { stacks } from '../step-kinds';
import { mergeThoughts } from './merge-thoughts';
import { RunRow, type Run } from './run-row';
import { StepRow } from './step-row';
import { useAwake } from './use-awake';

interface StepRunProps extends Run {
  /** Shows the steps of an old run one by one, instead of summing them up. */
  spread?: boolean;
}

/**
 * Steps of work that follow each other. While the reply is at it, one row tells what it does; the same row then sums up
 * what it did, and opens to show more.
 */
export const StepRun = memo(function StepRun(props: StepRunProps) {
  const { phases, told = false, spread = false } = props;
  const live = useAwake(props.live, props.activity?.pending === true);
  const activity = live ? props.activity : undefined;
  /** It was seen at work, and changes before one's eyes. */
  const [arrived] = useState(live);
  const isStacked = told ? phases.length > 1 : stacks(phases);
  const shown = live || isStacked ? phases : mergeThoughts(phases);
  const leading = live || isStacked ? [] : shown.slice(0, -1);
  const [leadingAtFirst] = useState(leading.length);

  if (!live && phases.length === 0) return null;
  if (spread && !live && isStacked && !arrived) {
    return phases.map((phase, index) => <StepRow key={index} phase={phase} told={told} />);
  }
  return (
    <>
      {leading.map((phase, index) => {
        const row = <StepRow key={index} phase={phase} told={told} />;
        const unfolds = arrived && index >= leadingAtFirst;
        return unfolds ? (
          <Unfold key={index} bleed={STEP_ROW_BLEED}>
            {row}
          </Unfold>
        ) : (
          row
        );
      })}
      <RunRow {...props} live={live} activity={activity} told={told} arrived={arrived} isStacked={isStacked} head={shown.at(-1)} />
    </>
  );
}, isSameRun);

/** A growing reply hands all its runs down again with each step. Only one that changed is drawn again. */
function isSameRun(one: StepRunProps, other: StepRunProps): boolean {
  return (
    one.live === other.live &&
    one.activity === other.activity &&
    one.told === other.told &&
    one.spread === other.spread &&
    one.disclosure?.id === other.disclosure?.id &&
    one.disclosure?.expanded === other.disclosure?.expanded &&
    one.phases.length === other.phases.length &&
    one.phases.every((phase, index) => phase === other.phases[index])
  );
}
