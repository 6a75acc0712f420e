import { openQuery } from '../backend/functions';

/** What the local service has to offer. */
export const get = openQuery({}, () => ({ billing: true, search: true, memory: true, subscriptions: true, devices: true, cloud: true }));
