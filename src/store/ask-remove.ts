import { agreesTo } from '@/controls/agrees-to';
import { TRY_AGAIN } from '@/foundation/backend/errors';
import { useSteadyCallback } from '@/platform/steady-callback';

import { alertFailure } from './failure-words';
import type { InstalledActions, ItemRef } from './installed-actions';
import type { InstalledItem } from './installed-items';

type Removable = ItemRef & Pick<InstalledItem, 'name'> & Partial<Pick<InstalledItem, 'account' | 'oneOfSeveral'>>;

/** What goes with an item. */
function removalNote({ kind, oneOfSeveral }: Removable): string {
  switch (kind) {
    case 'app':
      return oneOfSeveral
        ? "This account's sign-in or keys are forgotten. The app stays connected with your other accounts."
        : "It's uninstalled and its sign-in or keys are forgotten. You can install it again from the store.";
    case 'skill':
      return 'You can install it again from the store.';
    case 'custom-skill':
      return 'This deletes the skill and its instructions for good.';
    case 'server':
      return 'The server is deleted, with its sign-in or headers.';
  }
}

/** Removes an item once the person has said so. `gone` is called as soon as it is being removed, such as to leave its page. */
export function useAskRemove({ remove }: InstalledActions): (item: Removable, gone?: () => void) => void {
  return useSteadyCallback(async (item, gone) => {
    const { name, account, oneOfSeveral } = item;
    const title = oneOfSeveral && account ? `Remove ${account} from ${name}?` : `Remove ${name}?`;
    if (!(await agreesTo('Remove', title, removalNote(item)))) return;
    remove(item, gone).catch((error: unknown) => alertFailure(`Couldn't remove ${name}`, error, TRY_AGAIN));
  });
}
