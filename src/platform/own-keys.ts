/** Keys for a view that is no control, as long as it has the focus. `take` says whether a key meant something. Phones have none. */
export const ownKeys = (_take: (key: string) => boolean): object => ({});
