import { createContext, useContext } from 'react';

import { useListTopInset } from '@/app-state/shell-geometry';

/** How much of the room above a list an enclosing view has left already, in points. */
export const ListTopTakenContext = createContext(0);

/** The room that a list or a message as high as the screen leaves at its top. */
export const useListTop = () => useListTopInset() - useContext(ListTopTakenContext);
