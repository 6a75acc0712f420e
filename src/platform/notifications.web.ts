import type { Notifications } from './notifications';

/** A page receives none. */
export const notifications = (): Notifications | null => null;
