import type { SentMentions } from '@/foundation/backend/message-parts';
import { compact } from '@/foundation/readers';

/** What an @mention in a message can name. */
export interface Mentionable {
  id: string;
  kind: 'app' | 'server' | 'skill' | 'own-skill' | 'file';
  name: string;
  description?: string;
}

/** A piece of a message: plain text, or "@" and a name as typed. */
interface MentionSegment<M extends Mentionable = Mentionable> {
  text: string;
  mention?: M;
}

export function splitMentionSegments<M extends Mentionable>(
  text: string,
  mentionables: readonly M[],
): MentionSegment<M>[] {
  if (!text) return [];
  if (mentionables.length === 0 || !text.includes('@')) return [{ text }];
  const longestFirst = mentionables
    .map((mention) => ({ mention, name: mention.name.toLowerCase() }))
    .sort((one, other) => other.mention.name.length - one.mention.name.length);

  const segments: MentionSegment<M>[] = [];
  let end = 0;
  for (let at = text.indexOf('@'); at >= 0; at = text.indexOf('@', Math.max(at + 1, end))) {
    if (at > 0 && !/\s/.test(text.charAt(at - 1))) continue;
    const named = longestFirst.find(({ mention, name }) => isNamedAt(text, at, name, mention.name.length));
    if (!named) continue;
    if (at > end) segments.push({ text: text.slice(end, at) });
    end = at + 1 + named.mention.name.length;
    segments.push({ text: text.slice(at, end), mention: named.mention });
  }
  if (end < text.length) segments.push({ text: text.slice(end) });
  return segments;
}

const WORD_GOES_ON = /^[\p{L}\p{N}]/u;

/** Whether the "@" at a place is followed by a whole name, given in lower case with the length it is typed in. */
export function isNamedAt(text: string, at: number, name: string, length: number): boolean {
  const after = at + 1 + length;
  return text.slice(at + 1, after).toLowerCase() === name && !WORD_GOES_ON.test(text.slice(after, after + 2));
}

/** Where the mentions stand in the text that the segments make up. */
export function mentionRanges<M extends Mentionable>(segments: readonly MentionSegment<M>[]) {
  const ranges: { start: number; end: number; mention: M }[] = [];
  let start = 0;
  for (const { text, mention } of segments) {
    const end = start + text.length;
    if (mention) ranges.push({ start, end, mention });
    start = end;
  }
  return ranges;
}

export function sentMentions(text: string, mentionables: readonly Mentionable[]): SentMentions {
  const byId = new Map<string, Mentionable>();
  for (const { mention } of splitMentionSegments(text, mentionables)) if (mention) byId.set(mention.id, mention);
  const mentioned = [...byId.values()];
  return {
    integrations: mentioned
      .filter(({ kind }) => kind === 'app' || kind === 'server')
      .map(({ id, name }) => ({ serverId: id, name })),
    skills: mentioned.filter(({ kind }) => kind === 'skill').map(({ id, name }) => ({ installId: id, name })),
  };
}

/** The mention lists as arguments of a call. Empty ones are left out. */
export const mentionsToWire = (mentions: SentMentions | undefined): Partial<SentMentions> =>
  compact({
    integrations: mentions?.integrations.length ? mentions.integrations : undefined,
    skills: mentions?.skills.length ? mentions.skills : undefined,
  });

/** What may be mentioned in a place: everything, nothing, or skills alone. */
export function withinReach<M extends Mentionable>(mentionables: readonly M[], reach: 'all' | 'none' | 'skills') {
  if (reach === 'all') return mentionables;
  return reach === 'none' ? [] : mentionables.filter(({ kind }) => kind === 'skill' || kind === 'own-skill');
}

/** Of several with one name the first, since a typed name can mean only one. */
export function distinctByName<M extends Mentionable>(mentionables: readonly M[]): M[] {
  const taken = new Set(['']);
  return mentionables.filter(({ name }) => {
    const key = name.trim().toLowerCase();
    return !taken.has(key) && taken.add(key);
  });
}
