/*
 * Serves the fixed PICKS list, wrapped in an object.
 */
import { query } from '../backend/functions';
import { PICKS } from '../store/shelves';

export const latest = query({}, () => ({ picks: PICKS }));
