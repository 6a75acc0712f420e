/** What only the app in a browser has to see to, from its start on. */
export const startPage = (): void => {};
