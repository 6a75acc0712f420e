import { createStore } from '@/foundation/store';

/** True for a while after the app came back from the background: what changed meanwhile is no news. */
export const backJustNow = createStore(false);
