/*
 * Draws one message of the person: its attachments, the session it went to, its words in a bubble
 * with a menu, and a line while it waits to be sent. Editing puts a card in the bubble's place.
 * The bubble is hidden meanwhile, not unmounted, so that its ref still holds when the card closes
 * and the keys are passed back to it.
 */
import { memo, useContext, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

import { useAnnounced } from '@/controls/form/announced';
import { copyWords, shareWords } from '@/files/text-sharing';
import { useStorePart } from '@/foundation/store';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import type { UserMessage as SentMessage } from '@/message/message';
import { passKeys } from '@/platform/key-place';
import { Arriving } from '@/reply/arriving';
import { BUBBLE_LEAD } from '@/reply/bubble';
import { BubbleMenu } from '@/reply/bubble-menu';
import { TranscriptHostContext } from '@/reply/transcript-host';
import { UserBubble } from '@/reply/user-bubble';
import type { UserRow } from '@/thread-data/drawn-rows';
import { outbox } from '@/thread-data/outbox';
import { useReplyActions } from '@/thread-data/use-reply-actions';

import { attachmentParts } from './attachment-parts';
import { EditMessage } from './edit-card';
import { ImageTag } from './image-tag';
import { LockedLine } from './locked-line';
import { MessageAttachments } from './message-attachments';
import { SentToSession } from './sent-to-session';
import { useEditing } from './use-editing';

interface Props {
  /**
   * The message is memoized, so a row that keeps its identity is not drawn again for changes
   * elsewhere in the list.
   */
  row: UserRow;
  threadId: string | null;
  flight?: SharedValue<number> | null;
  /** The words only repeat the answers of a form. */
  filesOnly?: boolean;
}

/** A message that the person sent. */
export const UserMessage = memo(function UserMessage({ row, ...props }: Props) {
  // The choice is made out here so that the hooks of OpenMessage run just for messages that can be
  // read. A message that is unsealed later mounts it afresh, with no change in the order of hooks.
  return row.message.sealed ? <LockedLine align="right" /> : <OpenMessage row={row} {...props} />;
});

function OpenMessage({ row: { message, pending, waits }, threadId, flight = null, filesOnly = false }: Props) {
  const { id, content, attachments, codeTarget } = message;
  const { edit } = useReplyActions(threadId);
  // A new `editing.card` is a new key below, which mounts the card again with fresh state.
  const editing = useEditing(id, content, (text, over) => edit(id, text, over), threadId);
  const host = useContext(TranscriptHostContext);
  const bubble = useRef<View>(null);
  // Without a thread, or while the message is pending, the menu gets no edit action.
  const canEdit = threadId !== null && !pending;
  // An edit can wait in the outbox although the row itself doesn't. Either one brings up the line
  // under the bubble, but an edit of another message doesn't count.
  const isEditWaiting = useStorePart(outbox, (all) => all.some((entry) => entry.kind === 'edit' && entry.messageId === id && entry.waits));

  return (
    <View style={styles.message}>
      {attachments && <MessageAttachments attachments={attachments} />}
      {codeTarget && !filesOnly && <SentToSession target={codeTarget} />}
      {editing.text !== null && (
        <EditMessage
          key={editing.card}
          sent={content}
          text={editing.text}
          autoFocus={!editing.isResumed}
          onChange={editing.note}
          onCancel={() => {
            editing.cancel();
            passKeys(bubble);
          }}
          onSave={(text) => {
            editing.save(text);
            // Without a host the edit is saved all the same, and just the move to the turn is left
            // out.
            host?.showTurnOf(id);
            passKeys(bubble);
          }}
        />
      )}
      {content !== '' && !filesOnly && (
        <View ref={bubble} style={editing.text === null ? styles.slot : styles.away}>
          <BubbleMenu
            label={content}
            onCopy={() => void copyWords(content)}
            onShare={() => void shareWords(content)}
            onEdit={canEdit ? editing.start : undefined}
          >
            <UserBubble words={wordsOf(message)} flight={flight} />
          </BubbleMenu>
        </View>
      )}
      {(waits || isEditWaiting) && <NotSentYet />}
    </View>
  );
}

const NOT_SENT = 'Not sent yet';

/** Under what waits for a line. */
function NotSentYet() {
  const { note } = useStyles();
  // Mounted just while something waits, so the words are announced when the line appears.
  useAnnounced(NOT_SENT);
  return (
    <Arriving>
      <Text style={note}>{NOT_SENT}</Text>
    </Arriving>
  );
}

/** The words with the attachments that they name drawn among them. */
function wordsOf({ content, attachments }: SentMessage) {
  if (!attachments) return content;
  // Plain words stay strings, and a part that names an attachment becomes a tag. The place serves
  // as key, since the attachment's own index would clash if one were named twice.
  return attachmentParts(content, attachments).map((part, place) => {
    const attachment = typeof part === 'string' ? undefined : attachments[part.index];
    return attachment ? <ImageTag key={place} attachment={attachment} gallery={attachments} /> : (part as string);
  });
}

const useStyles = createThemedStyles((colors) => ({ note: { ...typography.footnote, color: colors.foregroundMuted } }));

const styles = StyleSheet.create({
  message: { alignSelf: 'stretch', alignItems: 'flex-end', marginLeft: BUBBLE_LEAD, gap: 6 },
  slot: { maxWidth: '100%' },
  away: { display: 'none' },
});
