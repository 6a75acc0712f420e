/*
 * Deletes the signed-in person's account after two questions, then clears up on the device.
 * `confirm` asks and starts `remove` as a task, whose state is handed out as `deleting`. `remove`
 * runs the deletion through the guard, which may call for an identity check, so `check`,
 * `verified` and `cancelCheck` must be wired to a view that carries it out. The local clean-up
 * follows only once the deletion has succeeded.
 */
import { useClerk } from '@clerk/expo';
import { useConvex } from 'convex/react';

import { forgetActivity } from '@/activities/live-activity';
import { describeClerkError, isReverificationCancelled } from '@/auth/error-words';
import type { Billing } from '@/billing/billing-record';
import { formatUsd } from '@/billing/money';
import { onPaidPlan, planNameOf } from '@/billing/plans/standing';
import { useReadyBilling } from '@/billing/use-billing';
import { agreesTo } from '@/controls/agrees-to';
import { TRY_AGAIN } from '@/foundation/backend/errors';
import { forgetForGood } from '@/foundation/claimed-files';
import { succeed } from '@/foundation/haptics';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { tellOtherTabsOfSignOut } from '@/platform/small-differences';

import { useGuard } from './guard';

const FAILURE = "Couldn't delete your account";
const WORDS = { not_allowed_access: { message: "Accounts can't be deleted from the app right now." } };

/** What the person has paid for, and gives up. */
function paidWords(billing: Billing | null): string {
  // Parts that don't apply come out falsy and are filtered away. A paid plan with a balance of 0
  // names the plan alone.
  const paid = [
    billing && onPaidPlan(billing) && `your ${planNameOf(billing)} plan`,
    billing && billing.extraUsage.balance > 0 && `${formatUsd(billing.extraUsage.balance)} of extra usage`,
  ].filter(Boolean);
  // Starts with a space because it is appended to a finished sentence. With nothing to lose, or no
  // billing known, it adds nothing.
  return paid.length > 0 ? ` You’ll lose ${paid.join(' and ')}.` : '';
}

/** Deletes the account: `confirm` asks twice, and the service may want to know who asks. */
export function useDeleteAccount() {
  const kit = useClerk();
  const client = useConvex();
  const billing = useReadyBilling();
  const { check, run, verified, cancelCheck } = useGuard('account', FAILURE);
  const { busy: deleting, run: runTask } = useTask();

  const remove = async () => {
    // Read before the deletion, since the kit may have no user afterwards and the files are
    // claimed under this id.
    const owner = kit.user?.id;
    try {
      await run(async () => {
        if (!kit.user) throw new Error('Not signed in');
        return kit.user.delete();
      });
      if (owner !== undefined) forgetForGood(owner);
      succeed();
      // What the lock screen shows of the person's work goes with them.
      void forgetActivity(client);
      // The account is gone by now, so a failed sign-out is swallowed. Otherwise it would reach
      // the catch below and be told as a failed deletion.
      if (kit.user) await kit.signOut().catch(() => {});
      tellOtherTabsOfSignOut();
    } catch (error) {
      // Calling off the identity check is a choice and not a failure, so nothing is said.
      if (!isReverificationCancelled(error)) {
        tellFailure(FAILURE, describeClerkError(error, TRY_AGAIN, WORDS));
      }
    }
  };

  const confirm = async () => {
    const words = `Your Korvu account will be deleted and you’ll be signed out on every device.${paidWords(billing)}`;
    if (!(await agreesTo('Continue', 'Delete your account?', words))) return;
    // The second question comes only after a yes to the first. A no to either leaves everything as
    // it was.
    if (await agreesTo('Delete account', 'Are you sure?', 'This can’t be undone.')) void runTask(remove);
  };

  return { deleting, check, confirm, verified, cancelCheck };
}
