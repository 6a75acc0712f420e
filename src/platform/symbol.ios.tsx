import { SymbolView } from 'expo-symbols';

import type { SystemSymbolProps } from './symbol';

export function SystemSymbol({ color, ...symbol }: SystemSymbolProps) {
  return <SymbolView {...symbol} tintColor={color} />;
}
