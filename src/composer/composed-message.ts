import type { FlightOrigin } from '@/flights/flights';
import type { OutgoingMessage } from '@/foundation/backend/message-parts';
import type { ChatAttachment } from '@/message/message';

/** A message as it leaves the composer. */
export interface ComposedMessage extends OutgoingMessage {
  /** The attachments as the composer showed them. */
  shown?: readonly ChatAttachment[];
  /** Where it stood, for the sent message to fly from. */
  origin?: FlightOrigin | null;
}
