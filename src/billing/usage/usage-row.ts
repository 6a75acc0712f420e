import { number, record, text } from '@/foundation/readers';

import { formatUsdFine, sumUsd } from '../money';
import { planPoolOf, type PlanAllowance } from '../plans/standing';
import { formatPlanPct } from './usage-formats';

/** One request of the person, or one run of their cloud computer. Money is in US dollars. */
export interface UsageRow {
  id: string;
  /** In milliseconds. */
  createdAt: number | null;
  /** The key of what did the work. */
  model: string;
  usageCost: number;
  /** The part of it that was paid from extra usage. */
  extraUsageCost: number;
  tokens: TokenSplit | null;
  /** How long the computer ran; null for a request. */
  seconds: number | null;
}

interface TokenSplit {
  input: number;
  output: number;
  total: number;
}

/** The backend keeps more, but sends the newest ones alone. */
export const MOST_ROWS = 200;

/** From when on the requests since `start` are known: there may have been more of them than the backend sends. */
export function knownSince(rows: readonly UsageRow[], start: number): number {
  if (rows.length < MOST_ROWS) return start;
  const oldest = Math.min(...rows.map(({ createdAt }) => createdAt ?? Infinity));
  return Number.isFinite(oldest) ? Math.max(start, oldest) : start;
}

/** The furthest time that a date can hold. */
const LAST_TIME = 8.64e15;

/** No row is left out, whatever it lacks: sums count what it has. */
export const readUsageRows = (answer: readonly unknown[]): UsageRow[] => answer.map(toRow);

function toRow(raw: unknown, place: number): UsageRow {
  const fields = record(raw) ?? {};
  const createdAt = number(fields.createdAt) ?? null;
  return {
    id: text(fields.id) ?? `row-${place}`,
    createdAt: createdAt !== null && Math.abs(createdAt) <= LAST_TIME ? createdAt : null,
    model: text(fields.model) ?? '',
    usageCost: number(fields.usageCost) ?? 0,
    extraUsageCost: number(fields.extraUsageCost) ?? 0,
    tokens: tokensIn(fields),
    seconds: number(fields.seconds) ?? null,
  };
}

/** Only what the person wrote counts as input where that is known, and not what the app added to it. */
function tokensIn(fields: Record<string, unknown>): TokenSplit | null {
  const [sent, received, all] = [fields.inputTokens, fields.outputTokens, fields.totalTokens].map(number);
  if (sent === undefined && received === undefined && all === undefined) return null;
  const input = number(fields.promptContentTokens) ?? sent ?? 0;
  const output = received ?? 0;
  return { input, output, total: input + output };
}

/** What the request took from the plan's own allowance. */
export const rowPlanCost = ({ usageCost, extraUsageCost }: UsageRow): number =>
  Math.max(0, sumUsd([usageCost, -extraUsageCost]));

export const costKind = ({ extraUsageCost }: UsageRow): string => (extraUsageCost > 0 ? 'Extra usage' : 'Included');

/** The cost as the person's plan counts it. */
export function costLabel(row: UsageRow, allowance: PlanAllowance | null): string {
  if (row.extraUsageCost > 0) return formatUsdFine(row.extraUsageCost);
  if (allowance?.kind === 'messages') return '1 message';
  const pool = planPoolOf(allowance);
  if (pool > 0) return formatPlanPct((rowPlanCost(row) / pool) * 100);
  return !allowance || allowance.unlimited ? formatUsdFine(row.usageCost) : 'Included';
}
