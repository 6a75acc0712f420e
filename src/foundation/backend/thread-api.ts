import { asRead, certain, mutation, plainOnly, query, replacing } from './reference';

type OfThread = { threadId: string };
type OfMessage = OfThread & { messageId: string };

/** The backend functions that an open thread calls. */
export const threadApi = {
  uiState: {
    listForThread: query<OfThread>('uiState:listForThread'),
    save: plainOnly(replacing(mutation<OfMessage & { changes: unknown }>('uiState:save'))),
  },
  measured: {
    pictures: plainOnly(mutation<OfThread & { sizes: unknown }>('measured/pictures:record')),
    cards: plainOnly(mutation<OfThread & { sizes: unknown }>('measured/cards:record')),
  },
  messages: {
    listForThread: query<OfThread>('messages:listForThread'),
    resetAssistantMessage: plainOnly(asRead(mutation<OfMessage>('messages:resetAssistantMessage'))),
    prepareAssistantRetryFromUser: plainOnly(
      asRead(mutation<OfThread & { userMessageId: string }>('messages:prepareAssistantRetryFromUser')),
    ),
    updateUserMessage: plainOnly(certain(asRead(mutation<OfMessage & { content: string }>('messages:updateUserMessage')))),
    answerQuestionPhase: plainOnly(mutation<OfMessage & { answers: unknown }>('messages:answerQuestionPhase')),
    stopImageGeneration: mutation<{ messageId: string; phaseIndex: number }>('messages:stopImageGeneration'),
  },
  replyContinue: {
    continueAssistantMessage: plainOnly(asRead(mutation<OfMessage>('replyContinue:continueAssistantMessage'))),
  },
  threads: {
    branchThread: plainOnly(mutation<OfMessage, { threadId: string }>('threads:branchThread')),
    rollbackToMessage: asRead(mutation<OfMessage>('threads:rollbackToMessage')),
  },
  documents: {
    getDocument: query<{ documentId: string }>('documents:getDocument'),
    getDocumentTail: query<{ documentId: string; lines: number }>('documents:getDocumentTail'),
    updateDocumentContent: plainOnly(replacing(mutation<{ documentId: string; content: string }>('documents:updateDocumentContent'))),
  },
  html: {
    getHtmlArtifact: query<{ htmlId: string }>('html:getHtmlArtifact'),
    getHtmlTail: query<{ htmlId: string; lines: number }>('html:getHtmlTail'),
  },
  versions: {
    list: query<{ thing: { documentId: string } | { htmlId: string } }>('versions/history:list'),
    get: query<{ versionId: string }>('versions/history:get'),
    restore: mutation<{ versionId: string }>('versions/history:restore'),
  },
  sandbox: {
    runs: {
      detail: query<{ runId: string }>('sandbox/runs:detail'),
    },
  },
};
