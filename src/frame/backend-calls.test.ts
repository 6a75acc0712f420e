import { expect, it } from 'vitest';

import { WORDLESS } from '../../service/chat/locked';
import { functions } from '../../service/functions';
import { sources } from '../../tests/sources';

const calls = [...functions].filter(([, { kind }]) => kind === 'mutation' || kind === 'action');

/** Each reference to such a function, with the marks around it. */
const references = [...sources.values()].flatMap((text) => [...text.matchAll(/((?:\w+\(\s*)*)\b(?:mutation|action)(?:<.*?>)?\(\s*'([^']+)'/gs)]);

/** Which of these functions the app names without one of the marks, in the order of the alphabet. */
function namedWithout(marks: RegExp, found: typeof calls): string[] {
  const names = new Set(found.map(([name]) => name.replace(/\.(\w+)$/, ':$1').replaceAll('.', '/')));
  const unmarked = references.flatMap(([, around, name]) => (names.has(name!) && !marks.test(around!) ? name! : []));
  return [...new Set(unmarked)].sort();
}

/** Words that functions are named with which can't be undone. */
const FOR_GOOD = /^(activate|allow|approve|attach|cancel|delete|disconnect|forget|install|redeem|remove|reset|retry|rollback|share|uninstall|unlink)$/;

const wordsOf = (name: string) => name.split(/[^a-zA-Z]|(?=[A-Z])/).map((word) => word.toLowerCase());

it('asks the line before every call that can’t be undone', () => {
  expect(references.length).toBeGreaterThan(100);
  const forGood = calls.filter(([name]) => wordsOf(name).some((word) => FOR_GOOD.test(word)));
  // These can be done again or undone.
  expect(namedWithout(/final|asRead/, forGood)).toEqual([
    'admin:acknowledgeResetNotice',
    'library/share:stop',
    'messageQueue:remove',
    'skillStore:setInstallEnabled',
    'subscriptions:cancelLogin',
  ]);
});

it('has every such call that does more than its arguments say take along what was read', () => {
  const finals = references.flatMap(([, around, name]) => (/final/.test(around!) ? name! : []));
  // Each of these is named in full by its arguments, whatever another device has made of it meanwhile.
  expect([...new Set(finals)].sort()).toEqual([
    'appearance/account:removeImage',
    'autumn:cancel',
    'cloud:reset',
    'codeTasks/desk:sessionForFile',
    'customSkills:removeSkill',
    'devices:approveLink',
    'devices:setDovraEnabled',
    'devices:unlink',
    'documents:ensureDocumentShareId',
    'folders:deleteFolder',
    'grants/redeem:redeem',
    'library/organize:remove',
    'library/organize:removeFolder',
    'library/share:start',
    'lockedThreads:lockThread',
    'lockedThreads:removeLock',
    'mcpOAuthFlow:disconnectOAuth',
    'mcpServers:removeServer',
    'secureInput:answer',
    'skillStore:uninstall',
    'slotActions:activate',
    'slotCodes:redeem',
    'threads:deleteThread',
    'threads:shareThread',
    'userMemory:deleteSource',
    'userMemory:forgetEverything',
    'userMemory:forgetMemory',
  ]);
});

/** What a thread, and what there is in one, is known by. */
const OF_THREAD = /^(ask|document|message|queued|task|thread|version)Id$/;

it('has every call that takes words of a thread, or reads or writes them, refuse locked threads', () => {
  const ofThread = calls.filter(([, { args }]) => Object.keys(args).some((arg) => OF_THREAD.test(arg)));
  const withWords = ofThread.filter(([name]) => !WORDLESS.some((wordless) => wordless.test(name)));
  // These take no words, and find none in a locked thread.
  expect(namedWithout(/plainOnly/, withWords)).toEqual([
    'codeTasks:dismissNotice',
    'codeTasks:start',
    'computer:deny',
    'computer:start',
    'documents:ensureDocumentShareId',
    'messageQueue:remove',
    'messages:stopImageGeneration',
    'projects:acceptSuggestion',
    'projects:dismissSuggestion',
    'versions/history:restore',
  ]);
});

it('takes up every kind of wish at the next start', () => {
  const listed = sources.get('home/wishes.ts')!;
  const makers = [...sources].filter(([file, text]) => /\bcreateWish[<(]/.test(text) && !file.startsWith('foundation/'));
  expect(makers.length).toBeGreaterThan(5);
  expect(makers.map(([file]) => `import '@/${file.replace(/\.tsx?$/, '')}';`).filter((line) => !listed.includes(line))).toEqual([]);
});
