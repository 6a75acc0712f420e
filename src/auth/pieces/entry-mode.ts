/** What the entry screen does: its two modes differ in words and in the step that they submit. */
export type EntryMode = 'sign-in' | 'sign-up';
