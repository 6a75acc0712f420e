/*
 * Serves the fixed MODELS list through openQuery, without reading a table.
 */
import { openQuery } from '../backend/functions';
import { MODELS } from '../chat/models';

export const listEnabled = openQuery({}, () => MODELS);
