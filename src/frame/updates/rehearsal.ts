import { NO_UPDATE, updateState, type AppUpdate } from '@/app-state/app-update';

// An update can't be had on a development machine. A rehearsal plays one, so that its sheet can be looked at.

const FIRST_STEP_MS = 250;
const STEP_MS = 70;
const FAILS_BEYOND = 0.62;
const RESTART_MS = 1400;

let timer: ReturnType<typeof setTimeout> | undefined;

const next = (step: () => void, delay: number) => {
  clearTimeout(timer);
  timer = setTimeout(step, delay);
};

export function startRehearsal(demo: NonNullable<AppUpdate['demo']>): void {
  const now = updateState.get();
  if (now.phase !== 'none' && !now.demo) return;
  clearTimeout(timer);
  updateState.set({ ...NO_UPDATE, phase: 'available', demo });
}

export function rehearseUpdate(): void {
  updateState.set((now) => ({ ...now, phase: 'downloading', progress: 0 }));
  next(download, FIRST_STEP_MS);
}

function download() {
  const now = updateState.get();
  const progress = Math.min(1, now.progress + 0.025 + 0.05 * Math.random());
  if (now.demo === 'fail' && progress > FAILS_BEYOND) {
    // The next try is to succeed.
    updateState.set({ ...now, phase: 'failed', progress: 0, demo: 'update' });
  } else if (progress < 1) {
    updateState.set({ ...now, progress });
    next(download, STEP_MS);
  } else {
    updateState.set({ ...now, phase: 'restarting', progress });
    next(() => updateState.set(NO_UPDATE), RESTART_MS);
  }
}
