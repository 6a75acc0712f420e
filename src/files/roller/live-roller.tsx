import { memo, type ReactNode } from 'react';

import type { RowMaker } from './roller-rows';
import { RollerStage, type StageProps } from './roller-stage';
import { useBodyTail, type BodySource } from './use-body-tail';
import { useRoll } from './use-roll';

interface Props extends StageProps {
  sourceKind?: BodySource['kind'];
  /** Without one nothing is followed. */
  sourceId?: string;
  /** `sourceRows` or `documentRows`. */
  expand: RowMaker;
  /** Stands in for a text that can't be read. */
  fallback?: ReactNode;
}

/** Shows the last lines of a text while it is being written. */
export const LiveRoller = memo(function LiveRoller({ sourceKind, sourceId, expand, fallback, ...stage }: Props) {
  const tail = useBodyTail(sourceKind && sourceId ? { kind: sourceKind, id: sourceId } : null);
  const roll = useRoll(tail, stage.visible, expand);
  if (fallback && tail === null && roll.total === 0) return fallback;
  return <RollerStage {...stage} {...roll} />;
});
