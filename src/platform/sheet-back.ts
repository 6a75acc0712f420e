import { createContext, useContext, useEffect, useState } from 'react';

import { useSteadyCallback } from './steady-callback';

/** What lies open within a sheet, the latest last. */
type Open = (() => void)[];

export const SheetBackContext = createContext<Open>([]);

/** For a sheet: the way back closes what lies open within it, and only then the sheet. */
export function useSheetBacks(onClose: () => void) {
  const [open] = useState<Open>(() => []);
  return { open, back: () => (open.at(-1) ?? onClose)() };
}

/** For what lies open within a sheet: the way back closes it alone. */
export function useBackInSheet(isOpen: boolean, onBack: () => void): void {
  const open = useContext(SheetBackContext);
  const close = useSteadyCallback(onBack);
  useEffect(() => {
    if (!isOpen) return;
    const mine = () => close();
    open.push(mine);
    return () => void open.splice(open.indexOf(mine), 1);
  }, [close, isOpen, open]);
}
