/** Every module that makes wishes: what is left of them is taken up at the next start. */
import '@/settings/general/preferences-wish';
import '@/settings/memory/use-memory-enabled';
import '@/thread-data/stop-wish';
import '@/threads/thread-actions';
