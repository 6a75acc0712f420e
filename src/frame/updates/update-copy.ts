/*
 * Maps the phase of an update to the words of its sheet, with the progress as a rounded percentage
 * while it downloads.
 */
import type { AppUpdate } from '@/app-state/app-update';

/**
 * In each case exactly one of `body` and `progressLabel` is null, so the sheet has either a text
 * or a labelled bar.
 */
interface UpdateCopy {
  title: string;
  /** Stands under the title, unless there is a bar with its own label. */
  body: string | null;
  progressLabel: string | null;
  action: string;
  /**
   * Null while downloading or restarting, when declineUpdate would do nothing.
   */
  decline: string | null;
}

/**
 * A progress of 0.426 reads as 43%, and 0.996 already as 100%.
 */
export function updateCopy({ phase, progress }: Pick<AppUpdate, 'phase' | 'progress'>): UpdateCopy {
  switch (phase) {
    case 'downloading':
      return {
        title: 'Updating Korvu',
        body: null,
        progressLabel: `${Math.round(100 * progress)}% downloaded`,
        action: 'Downloading',
        decline: null,
      };
    case 'restarting':
      return {
        title: 'Updating Korvu',
        body: null,
        progressLabel: 'Restarting Korvu',
        action: 'Restarting',
        decline: null,
      };
    case 'failed':
      return {
        title: "Couldn't update",
        body: "The update didn't finish downloading. Check your connection and try again.",
        progressLabel: null,
        action: 'Try again',
        decline: 'Not now',
      };
    // Takes "available", and also "none", so there are words even when no update is on offer.
    default:
      return {
        title: 'Update available',
        body: 'A newer version of Korvu is ready. It only takes a few seconds.',
        progressLabel: null,
        action: 'Update',
        decline: 'Not now',
      };
  }
}
