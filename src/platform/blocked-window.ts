/** Browsers open a window only right after a press. */
export class BlockedWindow extends Error {
  /** By which words for it are found, as for the errors of the sign-in kit. */
  readonly code = 'ERR_WEB_BROWSER_BLOCKED';

  constructor() {
    super('The browser has blocked the window.');
  }
}
