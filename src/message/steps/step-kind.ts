import type { IconPair } from '@/foundation/icon';
import type { Compact } from '@/foundation/readers';

export type Raw = Readonly<Record<string, unknown>>;

/** Where the backend holds a phase, so that a card can point back at it. */
export interface PhaseAddress {
  messageId: string;
  phaseIndex: number;
}

/** What is known of a step of any kind. */
export interface AnyStep {
  /** Where in the reply's text the step stands. */
  contentOffset?: number;
  /** The step is still under way. */
  pending?: true;
  /** The reply has ended before the step had, and what it makes may be there in part. */
  cut?: true;
}

type Line<S> = string | ((step: S) => string);

interface Words<S> {
  /** While it is under way, and afterwards. */
  doing: Line<S>;
  done: Line<S>;
}

/** All that the app has to know of a kind of step, but for what it draws. */
export interface StepKindRecord<F extends object, S = AnyStep & Compact<F>> extends Words<S> {
  /** Reads what the backend has recorded. Null drops the step. */
  read: (raw: Raw, address: PhaseAddress) => F | null;
  glyph: IconPair;
  /** In fewer words, as a coding tool tells its steps. */
  told?: (step: S) => string | undefined;
  /** Sums up several of them. Words that speak of success count only those that worked, unless none did. */
  all: (steps: readonly [S, ...S[]]) => string;
  /**
   * Whether it stands among other steps, as most do, or as a card of its own. `isPastEdit`: what it edited was edited
   * again later on.
   */
  isStep?: false | ((step: S, isPastEdit: boolean) => boolean);
  /** It may be summed up with its neighbours in one row. */
  stacks?: true;
  /** It is under way for as long as no text follows it. */
  runs?: true;
  /** It is little work to draw. */
  isLight?: true | ((step: S) => boolean);
  /** Belongs to the answer, or interrupts it for a moment only. All others are work on the way there. */
  isAnswer?: true | ((step: S) => boolean);
  /** Its card makes room for itself, and appears in a way of its own, in a reply that is being written. */
  enters?: { makesRoom?: true; showsItself?: true };
}

/** Declares a kind of step. The fields that `read` gives are those of the step. */
export const stepKind = <F extends object>(record: StepKindRecord<F, AnyStep & Compact<NoInfer<F>>>) => record;

export function inWords<S extends AnyStep>({ doing, done }: Words<S>, step: S): string {
  const line = step.pending ? doing : done;
  return typeof line === 'string' ? line : line(step);
}

export interface Outcome {
  ok?: boolean;
  error?: string;
}

/** Also serves kinds that tell only one of the two. */
export const hasFailed = ({ ok, error }: Outcome) => ok === false || error !== undefined;
export const hasWorked = (step: Outcome) => !hasFailed(step);

export const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0);

/** Each text once. */
export const distinct = (texts: readonly (string | undefined)[]) => [
  ...new Set(texts.filter((text) => text !== undefined)),
];
