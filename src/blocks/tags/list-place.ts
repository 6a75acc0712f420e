import { createContext } from 'react';

/** The number of an item in an ordered list; 0 where items have none. */
export const ListPlaceContext = createContext(0);
