/** Every module with texts that are saved as they are typed: what is left of them is saved at the next start. */
import '@/files/documents/saved-document';
import '@/settings/general/preferences';
import '@/threads/projects/saved-instructions';
/** The gate that the words of documents leave by. A module is loaded when it is first used, and they may come sooner. */
import '@/thread-data/plain-calls';
/** Reads files that go with a message. */
import '@/readers/file-words';
