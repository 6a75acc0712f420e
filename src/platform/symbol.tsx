import type { SymbolViewProps } from 'expo-symbols';
import type { ComponentType } from 'react';

import type { SymbolName } from './late-symbols';

export type SymbolWeight = Extract<SymbolViewProps['weight'], string>;

export interface SystemSymbolProps extends Pick<SymbolViewProps, 'size' | 'style'> {
  name: SymbolName;
  weight: SymbolWeight;
  color?: string;
}

/** Draws a symbol of the system's own. Only iPhones have them; elsewhere this is null. */
export const SystemSymbol: ComponentType<SystemSymbolProps> | null = null;
