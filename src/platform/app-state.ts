import { AppState, type AppStateStatus } from 'react-native';

/** Whether the app is in front ("active"), behind ("background") or in between. A hidden browser page is behind. */
export const appState = {
  get: () => AppState.currentState,
  subscribe(listener: (state: AppStateStatus) => void): () => void {
    const subscription = AppState.addEventListener('change', listener);
    return () => subscription.remove();
  },
};
