import { returnEdit } from '@/chat/transcript/use-editing';
import { draftOfSent, draftPlace, giveBack } from '@/composer/returned-drafts';
import { markOf, returnAnswers } from '@/questions/begun-answers';
import { editionWith } from '@/thread-data/editions';
import type { Waiting } from '@/thread-data/outbox';

/** Puts what could not be sent back where it was written. `onTaken` is called when it stands there. */
export function handBack(entry: Waiting, onTaken: () => void): void {
  const { id, kind, messageId, threadId, projectId, text, attachments, answers, codeTarget, path } = entry;
  const files = attachments.map(draftOfSent);
  if (kind === 'edit' && messageId !== undefined) {
    returnEdit(messageId, { text, threadId, onTaken });
  } else if (kind === 'answers' && threadId !== null && messageId !== undefined && answers) {
    const ownerOf = (name: string) => answers.find((answer) => answer.attachments?.includes(name))?.id;
    returnAnswers(editionWith(messageId, entry.streamId), {
      threadId,
      step: 0,
      values: new Map(answers.map(({ id, selected = [], text: words = '' }) => [id, { selected, text: words }])),
      files,
      owners: new Map(files.map((file) => [markOf(file), ownerOf(file.name) ?? ''])),
      onTaken,
    });
  } else {
    const target =
      threadId !== null && codeTarget
        ? { threadKey: threadId, taskId: codeTarget.taskId, label: codeTarget.title }
        : null;
    const first = threadId === null && path !== null ? id : undefined;
    giveBack(draftPlace({ threadId, projectId }), { text, files, codeTarget: target, onTaken, first });
  }
}
