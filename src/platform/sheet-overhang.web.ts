import type { ViewStyle } from 'react-native';

import type { sheetOverhang as phone } from './sheet-overhang';

/** Phones make a lower sheet shorter, browsers push it down. How far, it says in this variable. */
export const sheetOverhang = { height: 'var(--snap-point-height, 0px)' } as unknown as ViewStyle satisfies typeof phone;
