/*
 * Answers a voice clip with scripted words after a wait. `setWords` stores the words, `transcribe`
 * reads them once the wait is over, and a fixed sentence serves when none are stored.
 */
import { v } from 'convex/values';

import { action, backstage } from '../backend/functions';
import { table } from '../backend/tables';
import { takeTime } from '../backend/take-time';

const TAKES = 1200;

const scripts = table<{ id: 'words'; words: string }>('voiceScripts');

/** Gives words that were written beforehand: nobody listens here. */
export const transcribe = action({ clip: v.string() }, async (ctx, { clip }) => {
  // Checked before the wait, so an unknown clip fails at once.
  ctx.transact(({ files }) => {
    if (!files.has(clip)) throw new Error('Clip not found');
  });
  await takeTime(ctx, TAKES);
  return { text: ctx.transact(({ db }) => db.get(scripts, 'words')?.words ?? 'Remind me to water the tomatoes.') };
});

export const discard = action({ clip: v.string() }, () => null);

/** What the account's next recordings say. */
export const setWords = backstage({ words: v.string() }, ({ db }, { words }) => db.replace(scripts, { id: 'words', words }));
