/*
 * Pins down the rules behind the store's forms and lists: which server addresses are refused, how
 * header drafts are checked and sent, when names clash, how connection results are worded and
 * which symbol an ability gets. The tests call plain functions and render nothing. The current
 * time is passed in as a number, so the wording of ages doesn't depend on the clock.
 */
import { expect, it } from 'vitest';

import { abilitySymbol } from './ability-symbol';
import { resultOf, serverStanding, toolsLine } from './connection-test';
import { draftsOf, headerInputs, headerProblem } from './header-drafts';
import { nameTaken } from './limits';
import { serverUrlError } from './server-url';

const NOT_WHOLE = 'Enter a full URL starting with https://';
const LOCAL = "Local and private addresses aren't supported.";
/**
 * Exactly 2048 characters, the longest URL allowed: 20 up to the slash and 2028 more. One further
 * letter is too long.
 */
const LONGEST = `https://example.com/${'a'.repeat(2028)}`;

it.each([
  [null, ['https://example.com/sse', 'https://172.32.0.1', 'https://100.128.0.1', 'https://192.169.0.1', 'https://fd.example']],
  [null, ['https://fcbank.example:8443/mcp', 'https://[2606:4700::1111]', 'https://[::ffff:8.8.8.8]', LONGEST]],
  ['That URL is too long.', [`${LONGEST}a`]],
  [NOT_WHOLE, ['http://example.com', 'example.com', 'https://', 'https://256.1.1.1']],
  [LOCAL, ['https://LOCALHOST', 'https://a.localhost', 'https://printer.local', 'https://db.internal./x', 'https://localhost.']],
  [LOCAL, ['https://10.1.2.3', 'https://172.31.0.1', 'https://100.64.0.1', 'https://169.254.1.1', 'https://0.0.0.0']],
  [LOCAL, ['https://2130706433', 'https://0x7f.1', 'https://0177.0.0.1', 'https://127.1', 'https://a:b@127.0.0.1.:1/']],
  [LOCAL, ['https://１２７。0.0.1', 'https://%6c%6fcalhost', 'https://lo\u00adcalhost', 'https://ｌocalhost']],
  [LOCAL, ['https://[::1]', 'https://[::]', 'https://[fd12::1]', 'https://[fd::1]', 'https://[FE80::1]', 'https://[0:0:0:0:0:0:0:1]']],
  [LOCAL, ['https://[::ffff:10.0.0.1]', 'https://[::ffff:a00:1]', 'https://[::127.0.0.1]', 'https://[64:ff9b::a00:1]']],
])('says %j of server addresses', (error, urls) => {
  // Each result is paired with its address, so a failure shows which one went wrong.
  expect(urls.map((url) => [url, serverUrlError(url)])).toEqual(urls.map((url) => [url, error]));
});

it('keeps saved values of headers without ever sending them', () => {
  const [saved] = draftsOf([{ key: 'Authorization', hasValue: true }]);
  const drafts = [saved!, { id: 'new-1', name: ' X-Team ', value: ' red ', savedAs: null }, { id: 'new-2', name: '', value: '', savedAs: null }];
  expect(drafts.map(headerProblem)).toEqual([null, null, null]);
  // The saved header goes out by name alone, as its value was not typed again. The new name is
  // trimmed while its value keeps its spaces, and the blank draft is dropped.
  expect(headerInputs(drafts)).toEqual([{ key: 'Authorization' }, { key: 'X-Team', value: ' red ' }]);
  // Changing even the case of a saved header's name means its value must be entered again.
  expect(headerProblem({ ...saved!, name: 'authorization' })).toBe("Enter the header's value.");
  expect(headerProblem({ ...saved!, name: '', value: 'x' })).toBe("Enter the header's name.");
});

it('compares names as people do', () => {
  const names = [{ id: 'a', name: 'Shed ' }];
  // The second call leaves out item a itself, as when something keeps its own name on saving.
  expect([nameTaken(names, ' shed'), nameTaken(names, 'SHED', 'a')]).toEqual([true, false]);
});

it('puts the answer of a test into words', () => {
  // "Press here. " takes 12 characters, so 388 of the x's fit before the cut at 400, and the
  // ellipsis comes on top.
  expect(resultOf({ ok: false, error: `Click here. ${'x'.repeat(400)}` })).toEqual({
    status: 'failed',
    error: `Press here. ${'x'.repeat(388)}…`,
  });
  expect(resultOf({ ok: false })).toEqual({ status: 'failed', error: "Couldn't connect." });
  expect(toolsLine([...'abcdefg'])).toBe('7 tools: a, b, c, d, e, f, …');
});

const SERVER = { id: 's', name: 'S', url: '', authMode: 'headers', headers: [], oauthConnected: false, needsReauth: false } as const;
const MINUTE = 60_000;

// Ages round down: 90 minutes is 1 hour and 47 hours is 1 day. A lastConnectedAt of 0 is a real
// time, not a missing one.
it.each([
  [{ lastConnectedAt: 0 }, 59_000, 'Connected just now.'],
  [{ lastConnectedAt: 0 }, 90 * MINUTE, 'Connected 1 hour ago.'],
  [{ lastConnectedAt: 0 }, 47 * 60 * MINUTE, 'Connected 1 day ago.'],
  [{ needsReauth: true, lastError: 'No' }, 0, 'Its headers stopped working. Enter new values and save.'],
  [{ authMode: 'oauth' } as const, 0, 'Not connected. Connect to sign in on its site.'],
  [{}, 0, undefined],
])('tells how a server with %o stands', (fields, now, words) => {
  expect(serverStanding({ ...SERVER, ...fields }, now)?.text).toBe(words);
});

it.each([
  ['Search issues', 'magnifyingglass'],
  ['List repositories', 'chevron.left.forwardslash.chevron.right'],
  ['Send message', 'bubble.left'],
  ['Ping', 'bolt'],
])('gives %s the symbol %s', (title, symbol) => expect(abilitySymbol(title)).toBe(symbol));
