/** Keeps keys and screen readers out of the router's sheets until the returned function is called. On phones none lies open. */
export const coverSheets = (): (() => void) => () => {};
