import type { SessionWithActivitiesResource } from '@clerk/expo/types';

import { formatLongAge } from '@/foundation/time-words';

/** A device on which the person is signed in. */
export type Device = Pick<SessionWithActivitiesResource, 'id' | 'status' | 'revoke'> & {
  lastActiveAt?: Date | null;
  latestActivity?: Partial<SessionWithActivitiesResource['latestActivity']> | null;
};

export const deviceName = ({ latestActivity }: Device): string =>
  latestActivity?.deviceType?.trim() || (latestActivity?.isMobile ? 'Phone' : 'Computer');

const joined = (parts: (string | null | undefined)[], mark: string) => parts.filter(Boolean).join(mark);

/** The browser, the place and when it was used last, as far as they are known. */
export function deviceDetail({ latestActivity, lastActiveAt }: Device, now = Date.now()): string {
  const { browserName, browserVersion, city, country } = latestActivity ?? {};
  const browser = joined([browserName, browserVersion?.split('.', 1)[0]], ' ');
  const place = joined([city, country], ', ');
  return joined([browser, place, lastActiveAt && formatLongAge(lastActiveAt.getTime(), now)], ' · ');
}
