import { expect, it } from 'vitest';

import { functions } from '../../service/functions';
import { sources } from '../../tests/sources';

/** Words that such functions are named with. */
const FOR_GOOD = /^(activate|allow|approve|attach|cancel|delete|disconnect|forget|redeem|remove|reset|rollback|share|uninstall|unlink)$/;

/** They have such a word in their names, and can be done again or undone. */
const HARMLESS = [
  'admin:acknowledgeResetNotice',
  'library/share:stop',
  'lockedThreads:resetLockedTurn',
  'messageQueue:remove',
  'messages:resetAssistantMessage',
  'subscriptions:cancelLogin',
];

const wordsOf = (name: string) => name.split(/[^a-zA-Z]|(?=[A-Z])/).map((word) => word.toLowerCase());

it('asks the line before every call that can’t be undone', () => {
  const calls = [...functions].filter(([, { kind }]) => kind === 'mutation' || kind === 'action').map(([name]) => name.replace(/\.(\w+)$/, ':$1').replaceAll('.', '/'));
  const forGood = new Set(calls.filter((name) => wordsOf(name).some((word) => FOR_GOOD.test(word)) && !HARMLESS.includes(name)));
  const references = [...sources.values()].flatMap((text) => [...text.matchAll(/(final\()?(?:mutation|action)(?:<.*?>)?\(\s*'([^']+)'/gs)]);
  expect(references.length).toBeGreaterThan(100);
  expect(references.flatMap(([, isFinal, name]) => (!isFinal && forGood.has(name!) ? name : []))).toEqual([]);
});

it('takes up every kind of wish at the next start', () => {
  const listed = sources.get('home/wishes.ts')!;
  const makers = [...sources].filter(([file, text]) => /\bcreateWish[<(]/.test(text) && !file.startsWith('foundation/'));
  expect(makers.length).toBeGreaterThan(5);
  expect(makers.map(([file]) => `import '@/${file.replace(/\.tsx?$/, '')}';`).filter((line) => !listed.includes(line))).toEqual([]);
});
