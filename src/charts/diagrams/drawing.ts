import { record } from '@/foundation/readers';

/** A diagram as the page has drawn it. */
export interface Drawing {
  svg: string;
  /** The look it was drawn with, and what it stands on. */
  lookId: string;
  ground: string;
  /** Its natural size in points. */
  width: number;
  height: number;
}

const FAILURES = ['load', 'syntax', 'draw'] as const;
/** The page didn't load or answer; the source is no diagram; anything else. */
export type Failure = (typeof FAILURES)[number];

const isText = (value: unknown) => typeof value === 'string' && value !== '';
const isLength = (value: unknown) => typeof value === 'number' && value > 0 && Number.isFinite(value);

export function isDrawing(value: unknown): value is Drawing {
  const { svg, lookId, ground, width, height } = record(value) ?? {};
  return isText(svg) && isText(lookId) && isText(ground) && isLength(width) && isLength(height);
}

export const isFailure = (value: unknown): value is Failure => FAILURES.some((failure) => failure === value);

export const FAILURE_WORDS: Readonly<Record<Failure, string>> = {
  load: 'Couldn’t load the diagram',
  syntax: 'Couldn’t draw this diagram',
  draw: 'Couldn’t draw this diagram',
};
