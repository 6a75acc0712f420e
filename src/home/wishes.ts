/** Every module that makes wishes: what is left of them is taken up at the next start. */
import '@/settings/memory/use-memory-enabled';
import '@/threads/thread-actions';
