import type { Boost } from './boost';
import { boostUntilLine } from './notices/boost-lines';
import { useBoost } from './use-boost';

/** The boost that holds now, with its end in words, such as "until Fri 5:00 PM". */
export function useLiveBoost(): { boost: Boost; until: string | null } | null {
  const { boost, phase, msLeft } = useBoost({ countdown: false });
  if (!boost || phase !== 'live') return null;
  const { endsAt } = boost;
  const line = endsAt === null || msLeft === null ? null : boostUntilLine(endsAt, endsAt - msLeft);
  return { boost, until: line && line.charAt(0).toLowerCase() + line.slice(1) };
}
