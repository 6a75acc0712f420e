import { ALONG, giveBack, placeOf, wordsAt, type Place } from '@/app-state/begun-words';
import { editPlace } from '@/chat/transcript/use-editing';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { answersPlace, moreOf } from '@/questions/given-answers';
import { editionWith } from '@/thread-data/editions';
import type { Waiting } from '@/thread-data/outbox';

/** By the key of a chat that had no thread, where its messages have come back to: they stay together. */
const returnedTo = new Map<string, Place>();
forgetOnSignOut('where messages have come back to', () => returnedTo.clear());

/** Puts what could not be sent back where it was written. */
export function handBack(entry: Waiting): void {
  const { kind, messageId, threadId, projectId, begins = '', text, attachments, answers, codeTarget, former, faces } = entry;
  const files = attachments.map((sent) => ({ sent, face: faces?.[sent.id] }));
  if (kind === 'answers' && threadId !== null && messageId !== undefined && answers) {
    const ownerOf = (name: string) => answers.find((answer) => answer.attachments?.includes(name))?.id ?? '';
    const more = moreOf({
      values: answers.map(({ id, selected = [], text: words = '' }) => [id, { selected, text: words }]),
      owners: attachments.map(({ id, name }) => [id, ownerOf(name)]),
    });
    return giveBack(answersPlace(editionWith(messageId, entry.streamId), threadId), { text: '', files, more });
  }
  if (kind === 'edit' && messageId !== undefined) return giveBack(editPlace(messageId, threadId), { text, over: former });

  const target = threadId !== null && codeTarget && { threadKey: threadId, taskId: codeTarget.taskId, label: codeTarget.title };
  const more = { ...(target && { codeTarget: target }), ...(projectId && { projectId }) };
  const home = returnedTo.get(begins) ?? placeOf({ threadId });
  const hand = wordsAt(ALONG);
  const isFree = !projectId && !returnedTo.has(begins) && !hand;
  const place = threadId === null && (isFree || hand?.home?.at === home.at) ? { at: ALONG, home } : home;
  if (begins) returnedTo.set(begins, home);
  giveBack(place, { text, files, more });
}
