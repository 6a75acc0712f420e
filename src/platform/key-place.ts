import type { RefObject } from 'react';

/** Lets the keys go on from a control, if what they were on has gone. Phones find a place for them by themselves. */
export const takeKeys = (_control: object | null): void => {};

/** The same for the first control of a view, once what the keys are on goes with the next drawing. */
export const passKeys = (_view: RefObject<object | null>): void => {};

/** Leads the keys into a view that is about to cover the place where they are. */
export const leadKeys = (_view: RefObject<object | null>): void => {};

/** Brings the keys to the first control of a view that has just come, unless they are in it. Tells whether they are there now. */
export const enterByKeys = (_view: RefObject<object | null>): boolean => false;

/** Brings the keys to a field that waits for them, unless the person writes elsewhere. No keyboard comes up on a screen. */
export const bringKeys = (_field: object | null): void => {};
