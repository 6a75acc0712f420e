/** For what is no control: has a screen reader find it as one thing, and say these words for all that is in it. */
export const saidAs = (words: string): object => ({ accessible: true, 'aria-label': words });
