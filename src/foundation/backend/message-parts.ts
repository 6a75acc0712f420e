/** What goes with a message beside its words, in the backend's own form. */

export interface SentAttachment {
  id: string;
  name: string;
  /** In bytes. */
  size: number;
  type: string;
  /** Where the bytes are. Pieces of the library that are only words have neither. */
  storageId?: string;
  url?: string;
  /** Of a picture, in whole pixels. */
  width?: number;
  height?: number;
  /** What a file that can be read says, or why it could not be read. */
  text?: string;
  skippedReason?: string;
}

/** What a message names with "@". Own skills and files stand in its words alone. */
export interface SentMentions {
  integrations: { serverId: string; name: string }[];
  skills: { installId: string; name: string }[];
}

/** What the person answers to one question of a reply. */
export interface Answer {
  id: string;
  selected?: string[];
  text?: string;
  /** The names of the files. */
  attachments?: string[];
  skipped?: boolean;
}

/** Which model answers a message, and how. */
export interface ChosenModel {
  routed?: true;
  model: string;
  search: boolean;
  thinking: boolean;
  effort?: string;
}

/** A message on its way to the backend. */
export interface OutgoingMessage {
  text: string;
  attachments?: readonly SentAttachment[];
  mentions?: SentMentions;
  /** As it was chosen when the person sent the message, however long that waits. */
  chosen?: ChosenModel;
  /** The code session that it is meant for. */
  codeTarget?: { taskId: string; title: string };
  /** The question of a reply that it answers. */
  answering?: { messageId: string; answers: Answer[] };
  /** Called once the backend has it. The message counts as on its way until what this begins has ended. */
  onSent?: () => void | Promise<void>;
}
