import { Share } from 'react-native';

export interface Shared {
  message: string;
  title?: string;
}

/** Opens the system's share sheet. Rejects when it can't be opened, not when the person shares nothing. */
export type ShareSheet = (shared: Shared) => Promise<void>;

export const share = (async (shared) => void (await Share.share(shared))) satisfies ShareSheet;
