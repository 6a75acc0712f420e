import { useEffect, useEffectEvent } from 'react';

import { limitsOf, type Limits } from '@/billing/billing-record';
import { warningLine } from '@/billing/limit-words';
import { markWarningSeen, warningSeen } from '@/billing/seen-warnings';
import { useReadyBilling } from '@/billing/use-billing';

import type { ComposerNotice } from './notice';

/** Nothing can be had beyond it. */
const TOP_PLAN = 'velmar_max';

/** How many files may still be attached until the allowance is renewed. */
export interface UploadAllowance {
  remaining: number;
  included: number;
  resetsAt: number | null;
}

interface Options {
  notice: ComposerNotice | null;
  say: (notice: ComposerNotice) => void;
}

/** The person's limits as the composer minds them. Each warning of one that is near is shown once, in its turn. */
export function useComposerLimits({ notice, say }: Options) {
  const limits = limitsOf(useReadyBilling());
  const isQuiet = notice === null;
  const warning = limits && !limits.block ? limits.warning : null;
  const key = warning && `${warning.pot}:${warning.threshold}:${warning.resetsAt}`;

  const warn = useEffectEvent(() => {
    if (!limits || !warning || warningSeen(warning)) return;
    markWarningSeen(warning);
    say(noticeOf(warning, limits.planId));
  });
  useEffect(() => {
    if (key !== null && isQuiet) warn();
  }, [key, isQuiet]);

  const uploads = allowanceOf(limits);
  return { uploads, uploadsLocked: uploads !== null && uploads.remaining <= 0 };
}

const noticeOf = (warning: NonNullable<Limits['warning']>, planId: string): ComposerNotice => ({
  message: warningLine(warning, Date.now()),
  tone: 'limit',
  ...(planId !== TOP_PLAN && { action: 'upgrade', upgradeReason: 'general' }),
});

function allowanceOf(limits: Limits | null): UploadAllowance | null {
  const uploads = limits?.uploads;
  return uploads ? { remaining: uploads.remaining, included: uploads.included, resetsAt: uploads.nextResetAt } : null;
}
