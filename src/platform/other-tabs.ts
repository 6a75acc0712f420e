/** The app's other tabs in this browser leave the account, too, and forget it. A phone has none. */
export const tellOtherTabsOfSignOut = (): void => {};
