import { requireOptionalNativeModule } from 'expo';

/** What the update service knows. */
export interface UpdateContext {
  /** The manifest of the update that waits on the server. */
  available?: unknown;
  /** The manifest of the update that is on the phone and starts with the next launch. */
  downloaded?: unknown;
  /** Of a running download, from 0 to 1. */
  progress: number;
}

/** The colours of what the phone shows between the old and the new version. */
export interface ReloadLook {
  backgroundColor: string;
  spinnerColor: string;
}

/** Newer versions of the app's script, brought without the app store. */
export interface OtaUpdates {
  /** Gives the context as it is now and after every change, until the returned function is called. */
  follow(listener: (context: UpdateContext) => void): () => void;
  /** The manifest of a newer version, or null. */
  check(): Promise<unknown>;
  /** Downloads the update. True when there is something to restart into. */
  download(): Promise<boolean>;
  /** Restarts the app, into the downloaded update if there is one. */
  reload(look?: ReloadLook): Promise<void>;
}

function phoneUpdates(): OtaUpdates | null {
  if (!requireOptionalNativeModule('ExpoUpdates')) return null;
  const updates = require('expo-updates') as typeof import('expo-updates');
  if (!updates.isEnabled) return null;

  const context = (): UpdateContext => {
    const { latestContext: native } = updates;
    return {
      available: native.isUpdateAvailable ? native.latestManifest : undefined,
      downloaded: native.isUpdatePending ? native.downloadedManifest : undefined,
      progress: native.downloadProgress,
    };
  };

  return {
    follow(listener) {
      listener(context());
      const subscription = updates.addUpdatesStateChangeListener(() => listener(context()));
      return () => subscription.remove();
    },
    check: async () => (await updates.checkForUpdateAsync()).manifest ?? null,
    async download() {
      const { isNew, isRollBackToEmbedded } = await updates.fetchUpdateAsync();
      return isNew || isRollBackToEmbedded;
    },
    reload: (look) =>
      updates.reloadAsync(
        look && {
          reloadScreenOptions: {
            backgroundColor: look.backgroundColor,
            spinner: { enabled: true, color: look.spinnerColor },
            fade: true,
          },
        },
      ),
  };
}

/** Null where the build has no such service, or it is not set up. */
export const otaUpdates = phoneUpdates();
