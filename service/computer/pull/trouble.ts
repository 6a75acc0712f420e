/*
 * Makes a request suffer the trouble that is set on the pull request, before it gets its answer.
 */
import { takeTime } from '../../backend/take-time';
import { Refusal, type Computer } from '../computer';
import type { Trouble } from './pull';

/**
 * In milliseconds.
 */
const SLOW = 4000;

/** As tools explain it: at length. */
const SIGNED_OUT =
  'pier: You are not logged in to any code host. To log in, run: pier login --host code.harbour.example. If you have a token already, put it into the settings of the tool, and make sure that it may read and write pull requests.';

/**
 * Returns at once for no trouble, and for `busy` and `noPatches`, which `pullPatch` answers
 * itself.
 */
export async function endure(trouble: Trouble | undefined, computer: Computer): Promise<void> {
  // This promise never settles, so the caller waits for good.
  if (trouble === 'hung') await new Promise(() => {});
  if (trouble === 'slow') await takeTime(computer, SLOW);
  if (trouble === 'signedOut') throw new Refusal(SIGNED_OUT, 'HostCommandFailed');
}
