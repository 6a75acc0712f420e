/*
 * Scripts two replies that belong together: the first asks for the use of a computer, the second
 * tells what was found once that is granted.
 */
import type { Reply } from '../chat/reply';

/**
 * The computer step has no `done`, unlike the command below. The text after it starts with a blank
 * line to stand apart, and it makes sense before any decision.
 */
export const computer: Reply = {
  about: 'A reply that asks to use your computer',
  title: 'The lost holiday photos',
  thought: 'The photos are on a computer, not here. I have to ask before I look there.',
  parts: [
    'The photos you mean are most likely still on your computer.',
    { step: { kind: 'computer', reason: 'To look for last summer’s photos in your Pictures folder.', deviceId: 'studio', device: 'Studio Mac' }, takes: 500 },
    '\n\nUntil you have decided, a word on where such photos hide. Phones copy them into folders named after the month, not the place. Programs that edit pictures keep a library of their own, and what lies in there has no name that anybody would look for. And sometimes they simply went along when the old desk was tidied up.',
  ],
};

/**
 * The listing is fixed text. It names only folders, so the photo counts in the last part are
 * written by hand too.
 */
export const allowed: Reply = {
  about: 'What comes after you have let it use your computer',
  answers: 'Go ahead.',
  parts: [
    { step: { kind: 'command', command: 'ls ~/Pictures' }, takes: 1400, done: { ok: true, exitCode: 0, output: '2026-07 Brittany\n2026-08\nscans\n' } },
    'Found them: 214 photos in **2026-07 Brittany**, and another 31 in **2026-08** that nobody had sorted yet.',
  ],
};
