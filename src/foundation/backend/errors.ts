import { ConvexError } from 'convex/values';

const GENERIC = 'Something went wrong on our end. Please try again in a moment.';
const UNREACHABLE = "We couldn't reach Korvu. Check your connection and try again.";

const SENTENCES: [part: string, sentence: string][] = [
  ['not authenticated', "You're signed out. Sign back in and try again."],
  ['thread not found', 'That thread is gone — someone deleted it already.'],
  ['title cannot be empty', 'Give the thread a name first.'],
  ['folder not found', 'That folder is gone.'],
  ['document not found', 'This document is gone.'],
];

const CUT_OFF = /network|fetch failed|timeout|offline|connection lost/i;
/** In a sentence of the backend, it is one of the person's computers that is offline. */
const SAID_CUT_OFF = /network|fetch failed|timeout|connection lost/i;

const TRACE = /\bat \w|\.ts:\d/;
/** The backend writes sentences such as "You can pin at most 5 threads.": there only a whole frame gives a trace away. */
const TRACE_FRAME = /\bat \S+ \(\S+:\d+|\.ts:\d/;

/** How a backend that is older than the app refuses a call: words for its developers. */
const OLDER_BACKEND = /could not find public function|argumentvalidationerror/i;

/** One sentence for the person in front of the app, whatever went wrong. */
export function describeConvexError(failure: unknown): string {
  if (OLDER_BACKEND.test(failure instanceof Error ? failure.message : String(failure))) return GENERIC;
  if (failure instanceof ConvexError && typeof failure.data === 'string') return sentenceFor(failure.data, TRACE_FRAME, SAID_CUT_OFF);
  if (failure instanceof Error) return sentenceFor(cleaned(failure.message), TRACE);
  return typeof failure === 'string' ? sentenceFor(failure, TRACE) : GENERIC;
}

/** Under a title that says what failed, for a failure that has no words of its own. */
export const IN_A_MOMENT = 'Try again in a moment.';
/** The same where nothing else says that something failed. */
export const TRY_AGAIN = `Something went wrong. ${IN_A_MOMENT}`;

/** All that the backend says of a fault of its own. */
const SERVER_ERROR = /^server error$/i;

/** What the backend says of a failed call. The fallback stands in where it has no words. */
export function ownWords(failure: unknown, fallback: string): string {
  const words = describeConvexError(failure);
  return SERVER_ERROR.test(words) ? fallback : words;
}

export function isSignedOutError(error: unknown): boolean {
  return /not authenticated/i.test(textOf(error));
}

export function isThreadGoneError(error: unknown): boolean {
  return /thread not found/i.test(textOf(error));
}

/** Nothing more can be done in the thread: somebody has deleted or locked it. */
export function isThreadShutError(error: unknown): boolean {
  return /thread (not found|is locked)/i.test(textOf(error));
}

export function isDocumentGoneError(error: unknown): boolean {
  return /document not found/i.test(textOf(error));
}

/** The connection broke during a call. The backend may have done it all the same. */
export function isCutOff(error: unknown): boolean {
  // A refusal may quote the person's own words.
  return error instanceof Error && !(error instanceof ConvexError) && /^(the )?connection (lost|dropped)/i.test(cleaned(error.message));
}

/** The backend is older than the app and lacks what was called. */
export function isMissingFunction(error: unknown): boolean {
  return /could not find public function/i.test(error instanceof Error ? error.message : String(error));
}

function textOf(error: unknown): string {
  if (error instanceof ConvexError && typeof error.data === 'string') return error.data;
  // The message of a typed error that carries a record holds the record's text.
  return error instanceof Error ? error.message : typeof error === 'string' ? error : '';
}

/** The first line of a backend message, without what it says about the call. */
function cleaned(message: string): string {
  const line = message.split('\n', 1)[0] ?? '';
  return line
    .replace(/^\[CONVEX [^\]]*\]\s*/, '')
    .replace(/^\[Request ID: [^\]]*\]\s*/, '')
    .replace(/^Uncaught (?:Convex)?Error:\s*/, '')
    .trim();
}

function sentenceFor(text: string, trace: RegExp, cutOff = CUT_OFF): string {
  if (!text.trim()) return GENERIC;
  if (cutOff.test(text)) return UNREACHABLE;
  const lower = text.toLowerCase();
  const known = SENTENCES.find(([part]) => lower.includes(part));
  if (known) return known[1];
  return trace.test(text) ? GENERIC : text;
}
