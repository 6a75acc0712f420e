/*
 * Lets a signed-in person prove again who they are, in one or two steps. begin writes the steps
 * still needed onto the session, where they last between calls. sendCode and tryFactor go through
 * underWay, which holds the strategy against the first step in that list, and tryFactor takes the
 * step off once it is passed. When the list runs empty, the session's provedAt is set to now.
 */
import type { SessionVerificationJSON } from '@clerk/expo/types';

import { answer, field, type Call } from '../call';
import { currentSession } from '../caller';
import { enterCode, startCheck } from '../codes';
import { confirmingFactors, ownSecondFactors } from '../factors';
import { enterPassword } from '../passwords';
import { Refusal } from '../refusal';
import type { Routes } from '../router';
import type { Confirmation, Session } from '../sessions';
import { sessionJson } from '../wire/client';
import type { Wire } from '../wire/wire';

const factorsOf = ({ account }: Session, step: Confirmation['needs'][number] | undefined) =>
  step === 'first' ? confirmingFactors(account) : step === 'second' ? ownSecondFactors(account) : [];

function begin(call: Call) {
  const session = currentSession(call);
  const level = field(call, 'level');
  const second = level === 'first_factor' || ownSecondFactors(session.account).length === 0 ? [] : (['second'] as const);
  // With an authenticator, "first_factor" gives first, "multi_factor" gives first and second, and
  // another level gives second alone. Without a second factor it is first whatever the level, so
  // the list doesn't start out empty.
  const needs: Confirmation['needs'] = level === 'multi_factor' || second.length === 0 ? ['first', ...second] : [...second];
  // Beginning again replaces a confirmation that is under way, along with its check.
  session.confirmation = { level, needs, check: null };
  return current(call);
}

function current(call: Call) {
  const session = currentSession(call);
  // Undefined when nothing was begun or no step is left; both are reported as complete.
  const step = session.confirmation?.needs[0];
  return answer(call, {
    object: 'session_verification',
    status: step ? `needs_${step}_factor` : 'complete',
    level: session.confirmation?.level as SessionVerificationJSON['level'],
    session: sessionJson(session, call.base),
    supported_first_factors: confirmingFactors(session.account),
    supported_second_factors: ownSecondFactors(session.account),
  } satisfies Wire<SessionVerificationJSON>);
}

function underWay(call: Call) {
  const session = currentSession(call);
  const strategy = field(call, 'strategy');
  const { confirmation } = session;
  const factors = factorsOf(session, confirmation?.needs[0]);
  // The step that is due decides, not whether the path says first or second. Once no step is left,
  // factorsOf gives an empty list and a further try is refused here.
  if (!confirmation || !factors.some((factor) => factor.strategy === strategy)) throw new Refusal('strategy_for_user_invalid');
  return { session, confirmation, strategy };
}

function sendCode(call: Call) {
  const { confirmation, strategy } = underWay(call);
  // A new check has its own lifetime and no wrong codes, so asking again starts the count anew.
  confirmation.check = startCheck(strategy);
  return current(call);
}

function tryFactor(call: Call) {
  const { session, confirmation, strategy } = underWay(call);
  // Both calls throw on a wrong answer, so the lines below run just after a pass and a failed step
  // stays due. An authenticator or backup code passes without a check, which may then be null.
  if (strategy === 'password') enterPassword(session.account, field(call, 'password'));
  else enterCode(confirmation.check, strategy, field(call, 'code'));
  confirmation.needs.shift();
  if (confirmation.needs.length === 0) session.provedAt = Date.now();
  return current(call);
}

/** Before a change that matters, someone who signed in long ago shows again that it is still them. */
export const confirmationRoutes: Routes = {
  'POST /client/sessions/:session/verify': begin,
  'POST /client/sessions/:session/verify/prepare_first_factor': sendCode,
  'POST /client/sessions/:session/verify/attempt_first_factor': tryFactor,
  'POST /client/sessions/:session/verify/prepare_second_factor': sendCode,
  'POST /client/sessions/:session/verify/attempt_second_factor': tryFactor,
};
