/*
 * Lays out fixed samples of a voice call, a message with uploads, locked lines and a loading
 * thread. The rows are built by hand as constants in the shape that merged thread data has, so the
 * page needs no store, and the same states stand here at each visit.
 */
import { View } from 'react-native';

import { ThreadSkeleton } from '@/chat/thread/thread-skeleton';
import { CallBlock } from '@/chat/transcript/call-block';
import { LockedLine } from '@/chat/transcript/locked-line';
import { UserMessage } from '@/chat/transcript/user-message';
import type { ChatAttachment, ChatMessage } from '@/message/message';
import type { DrawnRow } from '@/thread-data/merge-rows';

import { Section, Stage } from './stage';

/**
 * Makes a spoken row, with voice set to true. The index becomes both the row's key and the
 * message's id, so it has to be unique within a list.
 */
const said = (role: ChatMessage['role'], content: string, index: number): DrawnRow => ({
  key: String(index),
  streamId: null,
  message: { id: String(index), role, content, createdAt: 0, voice: true, phases: [] },
});

const CALL = [
  said('user', 'Is there still time for a swim before the tide turns?', 1),
  said('assistant', 'Yes, about forty minutes. The water is at its calmest right now.', 2),
  said('user', 'Then I’m off.', 3),
];

/**
 * One file is still arriving and the other isn't, so a single message shows both states side by
 * side.
 */
const ARRIVING: ChatAttachment[] = [
  { id: 'a', name: 'harbour.jpg', type: 'image/jpeg', size: 900_000, arriving: true },
  { id: 'b', name: 'A very long name of a table that has to be cut in the middle.xlsx', type: '', size: 18_000 },
];

/**
 * The intersection pins the role to 'user'; DrawnRow alone also admits 'assistant', as the rows of
 * CALL show.
 */
const TO_SESSION: DrawnRow & { message: { role: 'user' } } = {
  key: 'session',
  streamId: null,
  message: {
    id: 'session',
    role: 'user',
    content: 'Please look at these before you go on.',
    createdAt: 0,
    attachments: ARRIVING,
    codeTarget: { taskId: 't', title: 'Mend the tide table', project: 'harbour' },
  },
};

/** The pieces of a thread in states that are hard to bring about in one. */
export default function MessagesPage() {
  return (
    <Stage>
      <Section title="A voice call" stacked>
        <CallBlock rows={CALL} length="4 min" />
      </Section>
      <Section title="To a code session, while it uploads" stacked>
        <UserMessage row={TO_SESSION} threadId={null} />
      </Section>
      <Section title="Locked" stacked>
        <LockedLine align="right" />
        <LockedLine />
      </Section>
      <Section title="Loading" stacked>
        <View>
          <ThreadSkeleton />
        </View>
      </Section>
    </Stage>
  );
}
