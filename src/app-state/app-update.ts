import { createStore, useStore } from '@/foundation/store';

/** A newer version of the app that the person can have without the app store. */
export interface AppUpdate {
  phase: 'none' | 'available' | 'downloading' | 'restarting' | 'failed';
  /** Of the download, from 0 to 1. */
  progress: number;
  /** It is on the phone already. */
  downloaded: boolean;
  /** Set while an update is only played, and what is played. */
  demo: 'update' | 'fail' | null;
}

export const NO_UPDATE: AppUpdate = { phase: 'none', progress: 0, downloaded: false, demo: null };

export const updateState = createStore(NO_UPDATE);

export const useUpdateState = () => useStore(updateState);
