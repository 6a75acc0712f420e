/**
 * Calls `returned` when a browser shows the page as it was left, with all that its script held, until the returned
 * function is called. A phone's app has no such pages.
 */
export const followPageReturns = (returned: () => void): (() => void) => {
  void returned;
  return () => {};
};
