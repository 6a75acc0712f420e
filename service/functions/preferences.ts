/*
 * Keeps the preferences as one text in a single row with a fixed id, so saving replaces the
 * earlier text whole and reading before the first save gives null.
 */
import { v } from 'convex/values';

import { mutation, query } from '../backend/functions';
import { table } from '../backend/tables';

const preferences = table<{ id: 'preferences'; text: string }>('preferences');

export const getPreferences = query({}, ({ db }) => {
  const kept = db.get(preferences, 'preferences');
  return kept ? { text: kept.text } : null;
});

export const setPreferences = mutation({ text: v.string() }, ({ db }, { text }) => db.replace(preferences, { id: 'preferences', text }));
