/*
 * Reads and edits projects, which are rows of the folders table, and settles the project
 * suggestions that messages carry. Edits of the texts pass a length check and then go through
 * changeProject. A suggestion is a phase inside its message: decide finds it, lets a callback work
 * out the answer, and writes that answer back into the same phase.
 */
import { ConvexError, v } from 'convex/values';

import { mutation, query, type MutationContext } from '../backend/functions';
import { ensureProjectFolder, projectFolder } from '../chat/library';
import { changeProject, startProject } from '../chat/projects';
import { folderOf, folders, messages, threads } from '../chat/rows';

const projectId = v.string();

export const get = query({ projectId }, ({ db }, args) => {
  const project = db.get(folders, args.projectId);
  if (!project) return null;
  const { id, name, description, instructions = '', createdAt, updatedAt } = project;
  // Reading doesn't create the library folder, so its id is undefined as long as there is none;
  // ensureFolder is the call that makes one.
  return { id, name, description, instructions, libraryFolderId: projectFolder(db, id)?.id, createdAt, updatedAt };
});

function refuseLonger(text: string, most: number, what: string): void {
  // The limit itself still passes: 8000 characters of instructions are accepted, 8001 are refused.
  // Length counts UTF-16 units, so an emoji can take two or more.
  if (text.length > most) throw new ConvexError(`${what} can have up to ${most} characters.`);
}

export const setInstructions = mutation({ projectId, instructions: v.string() }, ({ db }, args) => {
  refuseLonger(args.instructions, 8000, 'Instructions');
  changeProject(db, args.projectId, { instructions: args.instructions });
});

export const setDescription = mutation({ projectId, description: v.string() }, ({ db }, args) => {
  refuseLonger(args.description, 300, 'A description');
  changeProject(db, args.projectId, { description: args.description });
});

export const ensureFolder = mutation({ projectId }, ({ db }, args) => ensureProjectFolder(db, folderOf(db, args.projectId).id));

const suggestion = { messageId: v.string(), call: v.string() };

/** Notes what the person said to a suggestion that is still open. */
function decide({ db }: MutationContext, messageId: string, call: string, answer: (about: { name: string; description?: string }, threadId: string) => Record<string, string>) {
  const message = db.get(messages, messageId);
  // A phase that has a decision no longer matches, so accepting twice throws below before a second
  // project is started.
  const open = message?.phases?.find((phase) => phase.kind === 'projectSuggestion' && phase.call === call && !phase.decision);
  if (!message?.phases || !open) throw new Error('Suggestion not found');
  const { name = 'New project', description } = open;
  // The name is turned into a string and a description that isn't one is left out, so the callback
  // gets text only.
  const about = { name: String(name), ...(typeof description === 'string' && { description }) };
  const decided = { ...open, ...answer(about, message.threadId) };
  // Compares by identity, so only the phase found above is swapped and the others keep their
  // place.
  db.change(messages, messageId, { phases: message.phases.map((phase) => (phase === open ? decided : phase)) });
}

/** Starts the project and moves the thread into it. */
export const acceptSuggestion = mutation(suggestion, (ctx, { messageId, call }) => {
  const { db } = ctx;
  // The project is started inside the callback, once decide has found the suggestion open, so that
  // its id can be kept in the phase.
  decide(ctx, messageId, call, (about, threadId) => {
    const folderId = startProject(db, about);
    db.change(threads, threadId, { folderId });
    return { decision: 'accepted', projectId: folderId };
  });
});

export const dismissSuggestion = mutation(suggestion, (ctx, { messageId, call }) =>
  decide(ctx, messageId, call, () => ({ decision: 'dismissed' })),
);
