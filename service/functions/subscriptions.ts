/*
 * Connects the account to makers' plans, by a sign-in or by a key. A sign-in moves from starting
 * to waiting, and then either ends in the ready state or fails; the delayed steps run in later
 * transactions and so read the plan again before they go on. The code is made in startLogin and
 * ends the page's url, which is how the page and the submitted code are matched to the sign-in.
 */
import { randomInt } from 'node:crypto';

import { ConvexError, v } from 'convex/values';

import { action, backstage, mutation, query } from '../backend/functions';
import { takeTime } from '../backend/take-time';
import { changePlan, planOf, plansOf } from '../chat/subscriptions';

const TAKES = 1500;
const provider = v.string();

export const list = query({}, ({ db }) => ({ offered: true, list: plansOf(db) }));

/**
 * The upper bound is exclusive, so both halves have four digits, as in 4821-1307.
 */
const newCode = () => `${randomInt(1000, 10_000)}-${randomInt(1000, 10_000)}`;

/** The code that the maker's page shows or asks for belongs to one try. */
export const startLogin = action({ provider }, (ctx, args) => {
  const code = newCode();
  ctx.transact(({ db, after, account, origin }) => {
    const { connect } = planOf(db, args.provider);
    changePlan(db, args.provider, { login: { status: 'starting' } });
    after(TAKES, (later) => {
      // The sign-in may have been cancelled in the meantime; without this check the timer would
      // bring it back.
      if (planOf(later.db, args.provider).login?.status !== 'starting') return;
      const url = `${origin}/maker/${account}/${args.provider}/${code}`;
      // Only device sign-ins store the code by itself, to be shown and typed in on the maker's
      // page. For others it is found in the url alone.
      changePlan(later.db, args.provider, { login: { status: 'waiting', url, ...(connect === 'device' && { code }) } });
    });
  });
});

/**
 * Clears the login too, so a finished sign-in can't be answered again.
 */
const connected = () => ({ state: 'ready', login: undefined, checkedAt: Date.now() });

export const submitLoginCode = mutation({ provider, code: v.string() }, ({ db, after }, { provider, code }) => {
  const { login } = planOf(db, provider);
  if (login?.status !== 'waiting') throw new ConvexError('This sign-in is over. Start again.');
  changePlan(db, provider, { login: { ...login, answered: true } });
  after(TAKES, (later) => {
    // Cancelling or starting over drops the answered mark, and the late check then does nothing.
    if (!planOf(later.db, provider).login?.answered) return;
    // The slash makes the whole code count: for 4821-1307, the answer 1307 doesn't match, as a
    // dash stands before it.
    const isRight = login.url?.endsWith(`/${code}`);
    changePlan(later.db, provider, isRight ? connected() : { login: { status: 'failed', error: 'That code didn’t work. Try again.' } });
  });
});

export const cancelLogin = mutation({ provider }, ({ db }, { provider }) => changePlan(db, provider, { login: undefined }));

/** Of the key only its end is kept. */
export const connectKey = action({ provider, key: v.string() }, async (ctx, { provider, key }) => {
  await takeTime(ctx, TAKES);
  ctx.transact(({ db }) => {
    const { maker, keyLooksLike = '' } = planOf(db, provider);
    // A maker without a known prefix gets the empty default, which fits as a start of whatever key
    // is given, so only the length of at least 8 is checked then.
    if (!key.startsWith(keyLooksLike) || key.length < 8) throw new ConvexError(`${maker} doesn’t know this key. Check that you copied all of it.`);
    changePlan(db, provider, { ...connected(), hint: key.slice(-4) });
  });
});

export const disconnect = mutation({ provider }, ({ db }, { provider }) =>
  changePlan(db, provider, { state: 'none', login: undefined, hint: undefined, checkedAt: undefined }),
);

export const refresh = action({ provider }, async (ctx, { provider }) => {
  await takeTime(ctx, TAKES);
  ctx.transact(({ db }) => changePlan(db, provider, { checkedAt: Date.now() }));
});

/** What the maker's page shows, and what its form does. */
export const makerPage = backstage({ provider, code: v.string() }, ({ db }, { provider, code }) => {
  // The page counts as open only while the plan's login has a url ending in this code, so a page
  // from an earlier try shows as closed.
  const { maker, connect, login } = planOf(db, provider);
  return { maker, asksCode: connect === 'device', isOpen: login?.url?.endsWith(`/${code}`) ?? false };
});

export const enterCode = backstage({ provider, code: v.string() }, ({ db }, { provider, code }) => {
  // Without a device sign-in under way there is no stored code, and undefined never equals the
  // typed text.
  const isRight = planOf(db, provider).login?.code === code.trim();
  if (isRight) changePlan(db, provider, connected());
  return isRight;
});

/** Puts a plan into any state that one wants to look at. */
export const stand = backstage({ provider, fields: v.any() }, ({ db }, { provider, fields }) => changePlan(db, provider, fields));
