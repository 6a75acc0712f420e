import { createContext, useContext } from 'react';

/** Tells the replies of a thread which of their requests for a computer waits for an answer. */
interface ComputerRequests {
  chatKey: string;
  threadId: string;
  /** The id of the message that asks. */
  openIn: string | null;
}

/** Null in a chat that has no thread yet. */
export const ComputerRequestsContext = createContext<ComputerRequests | null>(null);

export const useComputerRequests = () => useContext(ComputerRequestsContext);
