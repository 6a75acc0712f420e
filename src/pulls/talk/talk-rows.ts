import type { ActivityEntry } from '../records/activity';
import type { MessageRecord } from '../records/message-record';
import type { ReviewThread } from '../records/review-thread';
import { dayOf, groupedWith } from '../state/conversation';

/** One row of a conversation, and how it stands to the one above it. */
export interface TalkRow {
  entry: ActivityEntry;
  /** The first one of its day. */
  newDay: boolean;
  /** Goes on where the same person's message above it ends. */
  grouped: boolean;
}

const messageIn = (entry: ActivityEntry | undefined) => (entry?.kind === 'message' ? entry.message : undefined);

export const talkRows = (entries: readonly ActivityEntry[]): TalkRow[] =>
  entries.map((entry, place) => {
    const above = entries[place - 1];
    const message = messageIn(entry);
    return {
      entry,
      newDay: entry.at !== 0 && dayOf(entry.at) !== dayOf(above?.at ?? 0),
      grouped: message !== undefined && groupedWith(messageIn(above), message),
    };
  });

export const entriesOf = ({ messages }: ReviewThread): ActivityEntry[] =>
  messages.map((message: MessageRecord) => ({ kind: 'message', id: message.id, at: message.at, message }));
