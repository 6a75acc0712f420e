/*
 * Holds two sample replies that stop until the person has typed something private or refused.
 * Their shared step asks through askPrivately when it begins, then reads the outcome from the
 * stored asks. What was typed never enters the reply, only the number of its characters.
 */
import type { Reply, Step } from '../chat/reply';
import { askPrivately, secureAsks } from '../chat/secure-asks';

/** A step that waits until the person has typed something private, or won't. */
const asking = (ask: Parameters<typeof askPrivately>[2]): Step => ({
  step: { kind: 'work', title: 'Asked you to type something private' },
  begins: (ctx, reply) => {
    askPrivately(ctx, reply, ask);
    return {};
  },
  waitsFor: ({ db }, { id }) => {
    // One message can hold several asks, as secret does with its two, so the last row found is the
    // one that counts.
    const outcome = db.find(secureAsks, { messageId: id }).at(-1)?.outcome;
    // No outcome yet: undefined keeps the step waiting.
    if (!outcome) return undefined;
    // Any outcome other than entered counts as a refusal, and the reply goes on.
    return outcome.kind === 'entered' ? `The page took it: ${outcome.characters} characters.\n\n` : 'Then we leave that out.\n\n';
  },
});

export const secret: Reply = {
  about: 'A reply that needs a password, and then a sign-in',
  title: 'Looking up a booking',
  thought: 'The booking lies behind a password. I must not see it, so the person types it themselves.',
  parts: [
    'I have opened the page with your booking. It is locked.\n\n',
    asking({ label: 'Password of your booking', site: 'harbour-ferries.example', kind: 'password' }),
    'Your seats are on the account of the ferry line.\n\n',
    asking({ label: 'Sign in to Harbour Ferries', site: 'harbour-ferries.example', kind: 'login' }),
    'That is all I needed. The ferry leaves at **9:40** from the north pier.',
  ],
};

export const code: Reply = {
  about: 'A reply that needs a code of six digits',
  title: 'A code from the bank',
  parts: [
    'The bank has just sent you a code.\n\n',
    asking({ label: 'The code that your bank sent you', site: null, kind: 'code', length: 6 }),
    'That is all the bank wanted to know.',
  ],
};
