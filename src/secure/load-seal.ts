/** Few chats ever need the curve, and it takes long to set up: it is fetched when there is something to type. */
export const loadSeal = () => import('./seal');
