import { mutation } from '../backend/functions';

/** The accounts are known here from the start. */
export const lookUpMine = mutation({}, () => null);
