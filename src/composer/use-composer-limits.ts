import { useEffect } from 'react';

import type { Notice } from '@/attachments/notice';
import type { UploadAllowance } from '@/attachments/attachment-list';
import { limitsOf, TOP_PLAN, type Limits } from '@/billing/billing-record';
import { uploadsUsedTitle, warningLine, withReset } from '@/billing/limit-words';
import { markWarningSeen, warningSeen } from '@/billing/seen-warnings';
import { useReadyBilling } from '@/billing/use-billing';
import { useSteadyCallback } from '@/platform/steady-callback';

interface Options {
  notice: Notice | null;
  say: (notice: Notice) => void;
}

/** The person's limits as the composer minds them. Each warning of one that is near is shown once, in its turn. */
export function useComposerLimits({ notice, say }: Options) {
  const limits = limitsOf(useReadyBilling());
  const isQuiet = notice === null;
  const warning = limits && !limits.block ? limits.warning : null;
  const key = warning && `${warning.pot}:${warning.threshold}:${warning.resetsAt}`;

  const warn = useSteadyCallback(() => {
    if (!limits || !warning || warningSeen(warning)) return;
    markWarningSeen(warning);
    say(noticeOf(warning, limits.planId));
  });
  useEffect(() => {
    if (key !== null && isQuiet) warn();
  }, [key, isQuiet, warn]);

  const uploads = allowanceOf(limits);
  return { uploads, uploadsLocked: uploads !== null && uploads.remaining <= 0 };
}

const noticeOf = (warning: NonNullable<Limits['warning']>, planId: string): Notice => ({
  message: warningLine(warning, Date.now()),
  tone: 'limit',
  ...(planId !== TOP_PLAN && { action: 'upgrade', upgradeReason: 'general' }),
});

function allowanceOf(limits: Limits | null): UploadAllowance | null {
  const uploads = limits?.uploads;
  if (!uploads) return null;
  const { remaining, included, nextResetAt } = uploads;
  return { remaining, usedUp: () => withReset(uploadsUsedTitle(included || undefined), nextResetAt, Date.now()) };
}
