import { v } from 'convex/values';

import { action, backstage } from '../backend/functions';
import { table } from '../backend/tables';

const TAKES = 1200;

const scripts = table<{ id: 'words'; words: string }>('voiceScripts');

/** Gives words that were written beforehand: nobody listens here. */
export const transcribe = action({ clip: v.string() }, async ({ transact }, { clip }) => {
  transact(({ files }) => {
    if (!files.has(clip)) throw new Error('Clip not found');
  });
  await new Promise((resolve) => setTimeout(resolve, TAKES));
  return { text: transact(({ db }) => db.get(scripts, 'words')?.words ?? 'Remind me to water the tomatoes.') };
});

export const discard = action({ clip: v.string() }, () => null);

/** What the account's next recordings say. */
export const setWords = backstage({ words: v.string() }, ({ db }, { words }) => db.replace(scripts, { id: 'words', words }));
