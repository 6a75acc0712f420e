/**
 * A package asks for a stack while it loads, only to learn which browser it runs in. For each place in a stack the browser
 * reads the script around it anew, so one place is all that it gets. Has to be loaded before the packages.
 */
const { stackTraceLimit } = Error;
Error.stackTraceLimit = 1;

export const restoreStacks = () => {
  Error.stackTraceLimit = stackTraceLimit;
};
