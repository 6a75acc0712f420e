import { action, certain, final, mutation, plainOnly, query, replacing } from './reference';

type OfThread = { threadId: string };

/** The backend functions that the chat and the home screen call. */
export const api = {
  threads: {
    listForCurrentUser: query('threads:listForCurrentUser'),
    runningThreadIds: query('threads:runningThreadIds'),
    markThreadSeen: mutation<OfThread>('threads:markThreadSeen'),
    updateThread: plainOnly(replacing(mutation<OfThread & { title: string }>('threads:updateThread'))),
    regenerateTitle: plainOnly(mutation<OfThread>('threads:regenerateTitle')),
    setPinned: mutation<OfThread & { pinned: boolean }>('threads:setPinned'),
    deleteThread: final(mutation<OfThread>('threads:deleteThread')),
    shareThread: plainOnly(final(mutation<OfThread, { shareId: string }>('threads:shareThread'))),
    /** Without a thread it clears the temporary chats that were left behind. */
    purgeIncognito: mutation<Partial<OfThread>>('threads:purgeIncognito'),
  },
  messages: {
    listForThread: query<OfThread>('messages:listForThread'),
    getStreamBody: query<{ streamId: string }>('messages:getStreamBody'),
    sendUserMessage: plainOnly(
      certain(
        mutation<Record<string, unknown>, { threadId: string; userMessageId: string; assistantId: string; streamId: string }>(
          'messages:sendUserMessage',
        ),
      ),
    ),
    updateAssistantMessage: plainOnly(
      replacing(mutation<OfThread & { messageId: string; content: string; status: string }>('messages:updateAssistantMessage')),
    ),
    generateAttachmentUploadUrl: mutation<Record<string, never>, string>('messages:generateAttachmentUploadUrl'),
  },
  homeSuggestions: {
    get: query('homeSuggestions:get'),
  },
  homeSuggestionRows: {
    dismiss: mutation<{ prompt: string }>('homeSuggestionRows:dismiss'),
    replenish: action<{ shown: number }>('homeSuggestionRows:replenish'),
  },
  voiceInput: {
    /** Gives the address for a clip, which holds what was said in a thread. */
    clipUrl: plainOnly(mutation<Record<string, never>, string>('messages:generateAttachmentUploadUrl')),
    transcribe: action<{ clip: string }, { text: string }>('voiceInput:transcribe'),
    discard: action<{ clip: string }>('voiceInput:discard'),
  },
};
