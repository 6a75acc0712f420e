/*
 * Gives the colour for a tone of highlighted code from a light and a dark palette; code without a
 * tone gets the plain one.
 */
import type { Scheme } from '@/foundation/theme/palettes';
import type { Tone } from '@/prose/highlight';

/**
 * Typed so that a tone added to Tone won't compile until both schemes have a colour for it.
 */
const INKS: Record<Scheme, Record<Tone | 'plain', string>> = {
  light: {
    keyword: '#d32a61',
    string: '#199f43',
    number: '#1ca1c7',
    comment: '#737373',
    type: '#a631be',
    variable: '#d47628',
    plain: '#5d5d5d',
  },
  dark: {
    keyword: '#ff678d',
    string: '#5ecc71',
    number: '#68cdf2',
    comment: '#737373',
    type: '#d568ea',
    variable: '#ffa359',
    plain: '#afafaf',
  },
};

/** The colour of a piece of code in a small preview. */
export const codeInk = (tone: Tone | undefined, dark: boolean) => INKS[dark ? 'dark' : 'light'][tone ?? 'plain'];
