import { NO_UPDATE, updateState } from '@/app-state/app-update';
import { record, text } from '@/foundation/readers';
import { appState } from '@/platform/app-state';
import { otaUpdates, type ReloadLook, type UpdateContext } from '@/platform/ota-updates';

import { rehearseUpdate } from './rehearsal';

const CHECK_EVERY_MS = 15 * 60_000;
/** Long enough to read that the app restarts. */
const RESTART_AFTER_MS = 600;

/** The manifest that the person was offered last, and the one they don't want. */
let offered: string | null = null;
let declined: string | null = null;

let lastCheck = Number.NEGATIVE_INFINITY;
let isChecking = false;

const manifestId = (manifest: unknown) => text(record(manifest)?.id) ?? null;

const isBusy = () => ['downloading', 'restarting'].includes(updateState.get().phase);

/** Follows the update service and looks for news whenever the app comes to the front, until the returned function is called. */
export function watchUpdates(): () => void {
  if (!otaUpdates) return () => {};
  const stopFollowing = otaUpdates.follow(take);
  const stopListening = appState.subscribe((state) => {
    if (state === 'active') void checkForUpdate();
  });
  void checkForUpdate();
  return () => {
    stopFollowing();
    stopListening();
  };
}

function take({ available, downloaded, progress }: UpdateContext) {
  const { phase, demo } = updateState.get();
  if (phase === 'downloading' && !demo) {
    updateState.set((now) => (progress > now.progress ? { ...now, progress } : now));
  } else if (downloaded) {
    offer(manifestId(downloaded), true);
  } else if (available) {
    offer(manifestId(available), false);
  }
}

export async function checkForUpdate(): Promise<void> {
  if (!otaUpdates || isChecking || Date.now() - lastCheck < CHECK_EVERY_MS) return;
  isChecking = true;
  lastCheck = Date.now();
  try {
    offer(manifestId(await otaUpdates.check()), false);
  } catch {
    // The next check will tell.
  }
  isChecking = false;
}

function offer(id: string | null, downloaded: boolean) {
  const now = updateState.get();
  if (!id || id === declined || now.demo || isBusy()) return;
  if (id === offered && now.phase !== 'none' && now.downloaded === downloaded) return;
  offered = id;
  updateState.set({ ...now, phase: now.phase === 'failed' ? 'failed' : 'available', progress: 0, downloaded });
}

/** Brings the offered update and restarts into it. `look` is for the moment in between. */
export async function installUpdate(look: ReloadLook): Promise<void> {
  const { demo, downloaded } = updateState.get();
  if (demo) return rehearseUpdate();
  if (!otaUpdates || isBusy()) return;
  if (downloaded) return restart(look);

  updateState.set((now) => ({ ...now, phase: 'downloading', progress: 0 }));
  try {
    if (!(await otaUpdates.download())) return updateState.set(NO_UPDATE);
  } catch {
    return updateState.set((now) => ({ ...now, phase: 'failed', progress: 0 }));
  }
  updateState.set((now) => ({ ...now, downloaded: true }));
  restart(look);
}

function restart(look: ReloadLook) {
  updateState.set((now) => ({ ...now, phase: 'restarting', progress: 1 }));
  setTimeout(() => {
    otaUpdates?.reload(look).catch(() => updateState.set((now) => ({ ...now, phase: 'failed' })));
  }, RESTART_AFTER_MS);
}

/** The person doesn't want this update. It is not offered again before the app's next start. */
export function declineUpdate(): void {
  if (isBusy()) return;
  if (!updateState.get().demo) declined = offered;
  updateState.set(NO_UPDATE);
}
