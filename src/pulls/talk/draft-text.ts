import type { Actor } from '../records/actor';
import type { MessageRecord } from '../records/message-record';

/** What hosts take, in UTF-16 units. */
export const LONGEST_COMMENT = 65_536;

interface Selection {
  start: number;
  end: number;
}

/** A text and where its caret goes. */
export interface Written {
  text: string;
  caret: number;
}

/** Puts marks around a part of the text. The caret stands before the closing one, where typing goes on. */
export function insertAround(text: string, { start, end }: Selection, before: string, after = ''): Written {
  return {
    text: text.slice(0, start) + before + text.slice(start, end) + after + text.slice(end),
    caret: end + before.length,
  };
}

const MENTION = /(?:^|\s)@([\w-]*)$/;
const MOST_PEOPLE = 8;

/** Whom the "@" before the caret may mean. */
export function peopleFor(text: string, { start }: Selection, people: readonly Actor[]): Actor[] {
  const query = mentionAt(text, start)?.toLowerCase();
  if (query === undefined) return [];
  return people.filter(({ login }) => login.toLowerCase().startsWith(query)).slice(0, MOST_PEOPLE);
}

const mentionAt = (text: string, caret: number) => MENTION.exec(text.slice(0, caret))?.[1];

export function mention(text: string, { start }: Selection, { login }: Actor): Written {
  const query = mentionAt(text, start) ?? '';
  return insertAround(text.slice(0, start - query.length - 1) + text.slice(start), collapsed(start - query.length - 1), `@${login} `);
}

export const collapsed = (caret: number): Selection => ({ start: caret, end: caret });

/** Adds what somebody said to the end of the text. */
export function quote(text: string, { author, body }: MessageRecord): Written {
  const said = body.trim().split(/\r\n?|\n/).map((line) => `> ${line}`).join('\n');
  const block = `${text ? '\n\n' : ''}${author?.login ? `@${author.login} wrote\n` : ''}${said}\n\n`;
  return insertAround(text, collapsed(text.length), block);
}
