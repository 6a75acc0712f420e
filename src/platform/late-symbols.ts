import { Platform } from 'react-native';
import type { SFSymbols4_2 } from 'sf-symbols-typescript';

/** They came with iOS 17. The app also runs on iOS 16, which draws nothing for them. */
const SINCE_IOS_17 = [
  'book.pages.fill',
  'cat.fill',
  'gauge.with.dots.needle.67percent',
  'point.topleft.down.to.point.bottomright.curvepath',
  'point.topleft.down.to.point.bottomright.curvepath.fill',
  'storefront',
  'storefront.fill',
  'truck.box.fill',
] as const;

/** Those that every supported iPhone has, and those of the list: a newer one is refused by its type. */
export type SymbolName = SFSymbols4_2 | (typeof SINCE_IOS_17)[number];

const missing: ReadonlySet<string> = new Set(Number.parseInt(String(Platform.Version), 10) >= 17 ? [] : SINCE_IOS_17);

/** Whether this iPhone can draw the symbol. */
export const hasSymbol = (name: SymbolName) => !missing.has(name);
