import { formatNumber } from '@/foundation/format-number';
import { compact, type Compact } from '@/foundation/readers';

import type { StatsTerms } from './stats-terms';

/** What a reply took, in words. */
export type ReplyStats = Compact<{
  tokens: string | undefined;
  duration: string | undefined;
  share: string | undefined;
}>;

/** What is known of it. The duration is in milliseconds, the cost in the unit of the plan's usage. */
export interface ReplyFigures {
  outputTokens?: number;
  durationMs?: number;
  usageCost?: number;
}

const formatTokenCount = (count: number) => formatNumber(Math.round(count), {});

export function formatReplyDuration(ms: number): string {
  if (ms < 1000) return `${Math.round(ms)}ms`;
  if (ms < 10_000) return `${(ms / 1000).toFixed(1)}s`;
  const all = Math.round(ms / 1000);
  if (all < 60) return `${all}s`;
  const seconds = all % 60;
  return `${Math.floor(all / 60)}m${seconds > 0 ? ` ${seconds}s` : ''}`;
}

function formatReplyShare(percent: number): string {
  if (percent < 0.01) return '<0.01%';
  return `${percent.toFixed(percent < 1 ? 2 : percent < 10 ? 1 : 0)}%`;
}

export function readStats(
  { outputTokens = 0, durationMs = 0, usageCost = 0 }: ReplyFigures,
  { pool, multiplier }: StatsTerms,
): ReplyStats {
  return compact({
    tokens: outputTokens > 0 ? formatTokenCount(outputTokens) : undefined,
    duration: durationMs > 0 ? formatReplyDuration(durationMs) : undefined,
    share: usageCost > 0 && pool !== null ? formatReplyShare(((usageCost * multiplier) / pool) * 100) : undefined,
  });
}

const joined = (parts: readonly (string | undefined)[], between: string) => parts.filter(Boolean).join(between);

/** The stats as one line of text, for where they can't be drawn. */
export const statsLine = ({ tokens, duration, share }: ReplyStats) =>
  joined([tokens && `${tokens} tokens`, duration, share && `${share} of plan`], ' · ');

/** The same for those who hear it. */
export const statsLabel = ({ tokens, duration, share }: ReplyStats) =>
  joined(
    [
      tokens && `${tokens} output tokens`,
      duration && `response time ${duration}`,
      share && `${share} of your plan's usage`,
    ],
    ', ',
  );
