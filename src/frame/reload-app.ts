import { otaUpdates } from '@/platform/ota-updates';
import { reloadScript } from '@/platform/reload';

/** Starts the whole app anew, as a person's "Try again" asks for, and in its newest version where there are updates. */
export const reloadApp = () => (otaUpdates ? otaUpdates.reload() : reloadScript());
