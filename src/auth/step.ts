import { answerInTime } from './answer-in-time';
import { readClerkError, type Field, type Overrides } from './error-words';

/** What a screen shows after a failure: under the input it concerns, or for the whole form when that is null. */
export interface Feedback {
  message: string;
  field: Field | null;
}

export interface StepFailure {
  ok: false;
  feedback: Feedback;
}

/** How every step of signing in or up ends; without a result, nothing is left to do or to tell. Steps never throw. */
export type StepResult<Gained = unknown> = ({ ok: true } & Gained) | StepFailure;

const formFeedback = (message: string): Feedback => ({ message, field: null });

export const fieldFeedback = (field: Field, message: string): Feedback => ({ message, field });

function feedbackFrom(error: unknown, fallback: string, overrides?: Overrides): Feedback {
  const { message, field = null } = readClerkError(error, fallback, overrides);
  return { message, field };
}

/** The words that belong under this input, or with null those for the whole form. */
export const messageFor = (feedback: Feedback | null, field: Field | null) =>
  feedback?.field === field ? feedback.message : undefined;

export const fail = (message: string): StepFailure => ({ ok: false, feedback: formFeedback(message) });

export const failField = (field: Field, message: string): StepFailure => ({
  ok: false,
  feedback: fieldFeedback(field, message),
});

export const failureOf = (error: unknown, fallback: string, overrides?: Overrides): StepFailure => ({
  ok: false,
  feedback: feedbackFrom(error, fallback, overrides),
});

/** Runs a step's calls to the service, so that whatever they throw becomes a failure. */
export async function ask<Result>(fallback: string, step: () => Promise<Result>): Promise<Result | StepFailure> {
  try {
    return await answerInTime(step());
  } catch (error) {
    return failureOf(error, fallback);
  }
}
