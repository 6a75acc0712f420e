/** Every module that makes wishes: what is left of them is taken up at the next start. */
import '@/code/computers/device-actions';
import '@/library/item-wishes';
import '@/models/model-favorites';
import '@/models/model-mode';
import '@/settings/general/push-settings';
import '@/settings/memory/use-memory-enabled';
import '@/store/installed-actions';
import '@/thread-data/stop-wish';
import '@/threads/projects/description-wish';
import '@/threads/thread-actions';
import '@/weather/units';
