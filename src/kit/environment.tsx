import { createContext, useContext, useMemo, type ReactNode } from 'react';

import type { KitFont } from './fonts';

/** What a component hands down to all that it holds: colours, type, and the styles of controls. */
export interface KitEnv {
  /** Of text, glyphs and filled shapes; without one they are drawn in the theme's foreground. */
  ink?: string;
  font?: KitFont;
  /** The accent of buttons, menus and controls. */
  tint?: string;
  disabled: boolean;
  /** The most lines that a text may take. */
  lineLimit?: number;
  textAlign?: 'left' | 'center' | 'right';
  monospacedDigit: boolean;
  /** How far a text with a line limit may shrink to fit. */
  minimumScale?: number;
  controlSize: string;
  buttonStyle?: string;
  buttonShape?: string;
  pickerStyle?: string;
  progressStyle?: string;
  /** Controls leave out their own labels. */
  labelsHidden: boolean;
  /** Text can be selected and copied. */
  selectable: boolean;
}

const ROOT: KitEnv = {
  disabled: false,
  monospacedDigit: false,
  controlSize: 'regular',
  labelsHidden: false,
  selectable: false,
};

const EnvContext = createContext(ROOT);

export const useEnv = () => useContext(EnvContext);

interface EnvProviderProps {
  changes: Partial<KitEnv> | undefined;
  children?: ReactNode;
}

export function EnvProvider({ changes, children }: EnvProviderProps) {
  const around = useEnv();
  const env = useMemo(() => (changes ? { ...around, ...changes } : around), [around, changes]);
  return <EnvContext value={env}>{children}</EnvContext>;
}
