import { createStore } from '@/foundation/store';

interface CallWindow {
  /** How far down the screen it may cover the chat's column, with all that it can hold. */
  most: number;
  /** How far down it does now. 0 unless it stands at the top. */
  foot: () => number;
}

/** The small window of a call, while it lies over the chat. */
export const callWindow = createStore<CallWindow | null>(null);
