import { reloadScript } from '@/platform/reload';

/** Starts the whole app anew, as a person's "Try again" asks for. */
export const reloadApp = () => reloadScript();
