import { caution, fail } from '@/foundation/haptics';
import { useSteadyCallback } from '@/platform/steady-callback';
import { failureMessage, TRY_AGAIN } from '@/kit/pages/failure-words';
import { showAlert } from '@/platform/alert';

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

/** Removes an item once the person has said so. `first` runs before, such as leaving the item's own page. */
export function useAskRemove({ remove }: InstalledActions): (item: Removable, first?: () => void) => void {
  return useSteadyCallback((item, first) => {
    const { name, account, oneOfSeveral } = item;
    const removeNow = () => {
      first?.();
      remove(item).catch((error: unknown) => {
        fail();
        showAlert(`Couldn't remove ${name}`, failureMessage(error, TRY_AGAIN));
      });
    };
    caution();
    showAlert(oneOfSeveral && account ? `Remove ${account} from ${name}?` : `Remove ${name}?`, removalNote(item), [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Remove', style: 'destructive', onPress: removeNow },
    ]);
  });
}
