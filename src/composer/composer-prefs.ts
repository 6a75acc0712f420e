import { createBoolPref, createPref } from '@/foundation/prefs';

export const askLongPastePref = createBoolPref('ask-before-big-paste', true);

/** How a message written during a reply goes out. */
export const REPLY_ENTER_NAMES = { steer: 'Steer', queue: 'Queue' } as const;

export type ReplyEnter = keyof typeof REPLY_ENTER_NAMES;

export const REPLY_ENTERS = Object.keys(REPLY_ENTER_NAMES) as ReplyEnter[];

/** The way that a plain press of the round button takes; holding it takes the other. */
export const replyEnterPref = createPref<ReplyEnter>('reply-enter', 'steer', (text) => REPLY_ENTERS.includes(text as ReplyEnter));
