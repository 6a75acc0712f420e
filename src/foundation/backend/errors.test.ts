import { ConvexError } from 'convex/values';
import { describe, expect, it } from 'vitest';

import { describeConvexError, isCutOff, isSignedOutError } from './errors';

const GENERIC = 'Something went wrong on our end. Please try again in a moment.';
const UNREACHABLE = "We couldn't reach Korvu. Check your connection and try again.";

/** An error as the client makes it from a backend's typed one. */
const typed = (data: string | { code: string }) =>
  Object.assign(new ConvexError(`[CONVEX M(a:b)] Uncaught ConvexError: ${JSON.stringify(data)}\n  Called by client`), {
    data,
  });

describe('describeConvexError', () => {
  it.each<[string, unknown, string]>([
    ['nothing', undefined, GENERIC],
    ['an empty text', '', GENERIC],
    ['something else', { message: 'x' }, GENERIC],
    ['a sentence of the backend', typed('That name is taken.'), 'That name is taken.'],
    ['a sentence with "at" in it', typed('You can pin at most 5 threads.'), 'You can pin at most 5 threads.'],
    ['a computer that is offline', typed('Studio Mac is offline.'), 'Studio Mac is offline.'],
    ['a stack in a typed text', typed('Error: x\n  at handler (../convex/a.ts:1:2)'), GENERIC],
    ['a typed record', typed({ code: 'x' }), '{"code":"x"}'],
    [
      'the tags of a call',
      new Error('[CONVEX Q(a:b)] [Request ID: 1f] Server Error\nUncaught Error: secret\n  Called by client'),
      'Server Error',
    ],
    ['a known refusal', new Error('Uncaught Error: thread not found'), 'That thread is gone — someone deleted it already.'],
    ['a stack line', new Error('Cannot read x at handler'), GENERIC],
    [
      "a function that the backend doesn't have yet",
      new Error("[CONVEX M(a:b)] [Request ID: 1f] Server Error\nCould not find public function for 'a:b'."),
      GENERIC,
    ],
    ["a field that it doesn't know yet", new Error('ArgumentValidationError: Object contains extra field `x`.'), GENERIC],
    ['a source line', 'broke in threads.ts:12', GENERIC],
    ['a lost connection', new TypeError('Network request failed'), UNREACHABLE],
    ['a lost connection first', 'Not authenticated: timeout', UNREACHABLE],
    ['a lost session', new Error('Not authenticated'), "You're signed out. Sign back in and try again."],
  ])('puts %s into words', (_, failure, expected) => {
    expect(describeConvexError(failure)).toBe(expected);
  });
});

it.each([
  [typed('NOT authenticated'), true],
  [typed({ code: 'not authenticated' }), true],
  [new Error('[CONVEX Q(a:b)] Uncaught Error: Not authenticated'), true],
  [typed('Folder not found'), false],
  [undefined, false],
])('knows a signed-out error: %s', (error, expected) => {
  expect(isSignedOutError(error)).toBe(expected);
});

it.each([
  [new Error('[CONVEX M(a:b)] Connection lost\n  Called by client'), true],
  [new Error('Connection lost while action was in flight'), true],
  [typed('Connection lost'), false],
  [new Error('[CONVEX M(a:b)] Server Error\nArgumentValidationError: Value: "My connection dropped, what now?"'), false],
])('knows a lost line from a refusal that quotes words about one: %s', (error, expected) => {
  expect(isCutOff(error)).toBe(expected);
});
