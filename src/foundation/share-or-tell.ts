import { TRY_AGAIN } from './backend/errors';
import { tellFailure } from './tell-failure';

/** Shares something, and tells the person when that fails. `failure` is the title of what they then read. */
export async function shareOrTell(share: () => Promise<void>, failure: string): Promise<void> {
  try {
    await share();
  } catch {
    tellFailure(failure, TRY_AGAIN);
  }
}
