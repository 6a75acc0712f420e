import { FitHeight } from '../fit-height';
import type { SheetBox as phone } from './sheet-box';

/** A browser's sheet would jump to its new height. */
export const SheetBox = (({ children }) => (
  <FitHeight hold="top" motion="morph" style={wide}>
    {children}
  </FitHeight>
)) satisfies typeof phone;

const wide = { width: '100%' } as const;
