/** Names the browser's tab, for as long as there is a title. Phones have none. */
export const usePageTitle = (_title: string | undefined): void => {};
