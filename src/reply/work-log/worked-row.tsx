import { DisclosureChevron } from '@/controls/step/disclosure-chevron';
import { StepLabel } from '@/controls/step/step-label';

import { StepFrame } from '../steps/step-frame';
import { openWorkLog, type OpenLog } from './open-log';

/** Stands in a finished reply for all its work, and opens the list of it. */
export function WorkedRow(log: OpenLog) {
  const { label } = log.fold;
  return (
    <StepFrame label={`${label}. Shows the work.`} onPress={() => openWorkLog(log)}>
      <StepLabel text={label} />
      <DisclosureChevron open={false} />
    </StepFrame>
  );
}
