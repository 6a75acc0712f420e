/*
 * Puts the outcome of a connection test, and the standing of a saved server, into words for a
 * page. An answer goes through resultOf and a thrown failure through resultOfFailure; both give a
 * TestResult, whose status tells which fields are there. What a server says is shortened on its
 * way, both in a test and as a saved last error.
 */
import { beginningOf } from '@/foundation/beginning-of';
import { counted } from '@/foundation/counted';
import { record, text } from '@/foundation/readers';
import { each } from '@/message/readers/tolerant';
import { failureMessage, isPlanRefusal } from '@/store/failure-words';

import type { OwnServer } from './use-own-items';

export type TestResult =
  | { status: 'connected'; tools: readonly string[] }
  /** `saved`: the test ran right after a save. */
  | { status: 'failed'; error: string; saved?: true }
  | { status: 'needs-plan' };

const LONGEST = 400;
const NO_CONNECTION = "Couldn't connect.";

/** What a server says may be long, and is written for people with a mouse. */
function shortened(words: string): string {
  const trimmed = words.trim();
  const cut = trimmed.length > LONGEST ? `${beginningOf(trimmed, LONGEST).trimEnd()}…` : trimmed;
  // Whole words alone are replaced, so "clicked" stays. Two passes keep the capital.
  return cut.replace(/\bClick\b/g, 'Press').replace(/\bclick\b/g, 'press');
}

/** The backend's answer to a test. */
export function resultOf(answer: unknown): TestResult {
  const { ok, tools, error } = record(answer) ?? {};
  // Nothing but a literal true counts as connected. Without a readable list of tools it still
  // does, with none to show.
  if (ok === true) return { status: 'connected', tools: each(tools, (tool) => text(record(tool)?.name)) ?? [] };
  // The `||` also catches an error that is blank once trimmed.
  return { status: 'failed', error: shortened(text(error) ?? '') || NO_CONNECTION };
}

export const resultOfFailure = (failure: unknown): TestResult =>
  isPlanRefusal(failure) ? { status: 'needs-plan' } : { status: 'failed', error: failureMessage(failure, NO_CONNECTION) };

const MOST_TOOLS = 6;

export function toolsLine(tools: readonly string[]): string {
  if (tools.length === 0) return 'It has no tools.';
  // The count covers all tools but six names at most are shown, so eight tools end in ", …".
  const more = tools.length > MOST_TOOLS ? ', …' : '';
  return `${counted(tools.length, 'tool')}: ${tools.slice(0, MOST_TOOLS).join(', ')}${more}`;
}

const MINUTE = 60_000;

function agoOf(passed: number): string {
  // Everything rounds down: 90 minutes count as 1 hour, 47 hours as 1 day. A time ahead of the
  // clock is "just now".
  const minutes = Math.floor(passed / MINUTE);
  if (minutes < 1) return 'just now';
  if (minutes < 60) return `${counted(minutes, 'minute')} ago`;
  const hours = Math.floor(minutes / 60);
  return hours < 24 ? `${counted(hours, 'hour')} ago` : `${counted(Math.floor(hours / 24), 'day')} ago`;
}

/** How a saved server stands, as far as there is something to say. */
export function serverStanding(server: OwnServer, now = Date.now()): { text: string; bad: boolean } | null {
  const { authMode, needsReauth, lastError, oauthConnected, lastConnectedAt } = server;
  const signsIn = authMode === 'oauth';
  // The first match wins, so an expired sign-in hides an older error.
  if (needsReauth) {
    return {
      text: signsIn
        ? 'Its sign-in expired. Reconnect to keep using it.'
        : 'Its headers stopped working. Enter new values and save.',
      bad: true,
    };
  }
  if (lastError) return { text: shortened(lastError), bad: true };
  if (signsIn && !oauthConnected) return { text: 'Not connected. Connect to sign in on its site.', bad: false };
  return lastConnectedAt === undefined ? null : { text: `Connected ${agoOf(now - lastConnectedAt)}.`, bad: false };
}
