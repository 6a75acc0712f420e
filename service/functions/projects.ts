import { v } from 'convex/values';

import { mutation, type MutationContext } from '../backend/functions';
import { folders, messages, threads } from '../chat/rows';

const suggestion = { messageId: v.string(), call: v.string() };

/** Notes what the person said to a suggestion that is still open. */
function decide({ db }: MutationContext, messageId: string, call: string, answer: (name: string, threadId: string) => Record<string, string>) {
  const message = db.get(messages, messageId);
  const open = message?.phases?.find((phase) => phase.kind === 'projectSuggestion' && phase.call === call && !phase.decision);
  if (!message?.phases || !open) throw new Error('Suggestion not found');
  const decided = { ...open, ...answer(String(open.name ?? 'New project'), message.threadId) };
  db.change(messages, messageId, { phases: message.phases.map((phase) => (phase === open ? decided : phase)) });
}

/** Starts the project and moves the thread into it. */
export const acceptSuggestion = mutation(suggestion, (ctx, { messageId, call }) => {
  const { db } = ctx;
  decide(ctx, messageId, call, (name, threadId) => {
    const order = Math.max(-1, ...db.find(folders).map((folder) => folder.order)) + 1;
    const { id } = db.add(folders, { name, order });
    db.change(threads, threadId, { folderId: id });
    return { decision: 'accepted', projectId: id };
  });
});

export const dismissSuggestion = mutation(suggestion, (ctx, { messageId, call }) =>
  decide(ctx, messageId, call, () => ({ decision: 'dismissed' })),
);
