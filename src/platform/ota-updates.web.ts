import type { OtaUpdates } from './ota-updates';

/** A page is always as new as its last reload. */
export const otaUpdates: OtaUpdates | null = null;
