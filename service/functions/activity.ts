/*
 * Keeps a registration for each phone and, separately, the one set of props on show. Phones
 * register and unregister themselves; backstage, `show` sets the props and `registered` lists the
 * phones.
 */
import { v, type Value } from 'convex/values';

import { backstage, mutation, query } from '../backend/functions';
import { table } from '../backend/tables';

/**
 * The id is the phone, so registering again takes the place of the earlier entry.
 */
const registrations = table<{ id: string; app: string; startToken?: string; activity: { id: string; token: string } | null; open: boolean; icons?: string }>('activityPhones');

const shown = table<{ id: 'shown'; props: Value }>('activityShown');

/**
 * No row yet and a row with null props both count as nothing showing.
 */
export const mine = query({}, ({ db }) => {
  const props = db.get(shown, 'shown')?.props ?? null;
  return { showing: props !== null, props };
});

export const register = mutation(
  {
    phone: v.string(),
    app: v.string(),
    startToken: v.optional(v.string()),
    activity: v.union(v.null(), v.object({ id: v.string(), token: v.string() })),
    open: v.boolean(),
    icons: v.optional(v.string()),
  },
  ({ db }, { phone, ...registration }) => db.replace(registrations, { id: phone, ...registration }),
);

export const unregister = mutation({ phone: v.string() }, ({ db }, { phone }) => db.remove(registrations, phone));

/** Makes `activity.mine` show these props, or nothing again for null. */
export const show = backstage({ props: v.any() }, ({ db }, { props }) => db.replace(shown, { id: 'shown', props: props as Value }));

/**
 * Gives the id back under the name `phone`, as `register` took it.
 */
export const registered = backstage({}, ({ db }) => db.find(registrations).map(({ id, ...registration }) => ({ phone: id, ...registration })));
