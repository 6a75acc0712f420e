/** Browsers open a window only right after a press. */
export class BlockedWindow extends Error {
  constructor() {
    super('The browser has blocked the window.');
  }
}
