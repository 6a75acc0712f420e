import { createContext, useContext } from 'react';
import type { HostInstance } from 'react-native';

/** Tells the replies of a thread which of their questions waits for its answer. */
interface Questions {
  threadId: string;
  /** The id of the message that asks. */
  openIn: string | null;
}

/** Null in a chat that has no thread yet. */
export const QuestionsContext = createContext<Questions | null>(null);

export const useQuestions = () => useContext(QuestionsContext);

/** Takes the view that leads a row, or null when it goes. */
type RegisterLead = (view: HostInstance | null) => void;

/**
 * Given by a transcript row to what is drawn in it. When the answer to a question was sent, the transcript rests at the
 * question's view instead of the row's beginning.
 */
export const RowLeadContext = createContext<RegisterLead | null>(null);

export const useRowLead = () => useContext(RowLeadContext);
