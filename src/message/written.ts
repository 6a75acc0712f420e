interface Spoken {
  voice?: unknown;
}

/** What is said in a call stands among the messages, but neither answers nor follows any of them. */
export const isWritten = ({ voice }: Spoken) => voice !== true;

/** The last message of a thread for all that waits for an answer or is being worked on. */
export const lastWritten = <T extends Spoken>(messages: readonly T[] | undefined): T | undefined =>
  messages?.findLast(isWritten);
