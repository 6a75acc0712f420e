/** Where a plan's limit has ended a reply, this stands in place of the error, then the reason and maybe a time. */
export const LIMIT_SENTINEL_PREFIX = '__AUTUMN_GATE__:';

export const LIMIT_REASONS = [
  'session_exhausted',
  'weekly_exhausted',
  'tolvi_exhausted',
  'uploads_exhausted',
  'images_exhausted',
] as const;

type LimitReason = (typeof LIMIT_REASONS)[number];

export interface LimitBlock {
  reason: LimitReason;
  /** In milliseconds. */
  resetsAt: number | null;
}

const isLimitReason = (value: unknown): value is LimitReason => LIMIT_REASONS.includes(value as LimitReason);

export function parseLimitSentinel(text: string): LimitBlock | null {
  if (!text.startsWith(LIMIT_SENTINEL_PREFIX)) return null;
  const [reason, time = ''] = text.slice(LIMIT_SENTINEL_PREFIX.length).split('@');
  return isLimitReason(reason) ? { reason, resetsAt: /^\d+$/.test(time) ? Number(time) : null } : null;
}

export const limitSentinel = ({ reason, resetsAt }: LimitBlock) =>
  `${LIMIT_SENTINEL_PREFIX}${reason}${resetsAt === null ? '' : `@${Math.round(resetsAt)}`}`;

/** The limit that stopped a picture. */
export const imageLimitBlock = ({ error }: { error?: string }) => (error ? parseLimitSentinel(error) : null);
