import { reloadAppAsync } from 'expo';

/** Starts the app's script anew. */
export const reloadScript = () => reloadAppAsync();
