/** Whether the keyboard has made the page shorter. Phones lay it over the page instead, and tell how far it has come. */
export const usePageShort = (): boolean => false;
