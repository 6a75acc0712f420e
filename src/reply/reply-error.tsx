import { useState } from 'react';

import { threadHost } from '@/app-state/thread-host';
import { hasRoom, limitsOf } from '@/billing/billing-record';
import { parseLimitSentinel, type LimitBlock } from '@/message/limit-sentinel';
import { useReadyBilling } from '@/billing/use-billing';
import { useResetNow } from '@/billing/use-reset-now';

import { ErrorCard, type CardAction } from './error-card';
import { describeLimitBlock, describeMessageError } from './error-words';

interface Props {
  /** What the failed message holds in place of a reply. */
  content: string;
  onRetry?: () => void;
  isNews?: boolean;
}

export function ReplyError({ content, onRetry, isNews }: Props) {
  const block = parseLimitSentinel(content);
  if (block) return <LimitBlockCard block={block} onRetry={onRetry} isNews={isNews} />;
  const { title, detail, action, upgradeReason } = describeMessageError(content);
  const actions = action === 'retry' ? retries(onRetry) : [{ label: 'See plans', onPress: () => openPlans(upgradeReason) }];
  return <ErrorCard title={title} detail={detail} actions={actions} isNews={isNews} />;
}

/** Tells of a used-up limit. Once that has reset it offers another try instead of a plan with more. */
export function LimitBlockCard({ block, onRetry, isNews }: Omit<Props, 'content'> & { block: LimitBlock }) {
  const now = useResetNow(block.resetsAt);
  const billing = useReadyBilling();
  const limits = limitsOf(billing);
  const isFree = limits !== null && hasRoom(limits, block.reason);
  const [wasShut, noteShut] = useState(false);
  if (limits && !isFree && !wasShut) noteShut(true);
  // The person may have paid since. The account tells of a limit a moment after the reply has met it.
  const isOver = isFree && (wasShut || (block.reason === 'tolvi_exhausted' && billing?.isPaid === true));
  const included = { uploads: limits?.uploads?.included || undefined, images: limits?.images?.included || undefined };
  const { title, detail, action, upgradeReason, emphasis } = describeLimitBlock(isOver ? { ...block, resetsAt: now } : block, now, included);
  const upgrade = { label: 'Upgrade', primary: emphasis === 'primary', onPress: () => openPlans(upgradeReason) };
  return <ErrorCard title={title} detail={detail} tone="limit" actions={action === 'retry' ? retries(onRetry) : [upgrade]} isNews={isNews} />;
}

const retries = (onRetry: (() => void) | undefined): CardAction[] => (onRetry ? [{ label: 'Try again', onPress: onRetry }] : []);

const openPlans = (reason: string | undefined) => threadHost()?.openPlans(reason);
