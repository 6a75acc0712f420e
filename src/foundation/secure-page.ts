import { localOrigin } from './build-settings';

const SECURE = /^https:\/\/[^\s/]/i;

/** Whether an address from outside may be shown as a page. The service of a development machine has no certificate. */
export const isSecurePage = (url: string): boolean =>
  SECURE.test(url) || (localOrigin !== undefined && url.startsWith(`${localOrigin}/`));
