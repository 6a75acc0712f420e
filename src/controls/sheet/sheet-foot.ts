import { createContext, useContext } from 'react';

/** The height of a bar that is laid over the foot of a sheet. The first sheet to have one gives it to the context below. */
export const SHEET_BAR_HEIGHT = 84;

/** Given by a sheet with such a bar to what it holds. */
export const SheetFootContext = createContext(0);

/** The room that content and its scroll indicators leave at the foot of the sheet around them. */
export const useSheetFoot = () => useContext(SheetFootContext);
