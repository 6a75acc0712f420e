import { createContext, useContext } from 'react';
import type { AccessibilityActionEvent, ViewProps } from 'react-native';

interface RowAction {
  label: string;
  run: () => void;
}

/** What a swipe over a row leads to. Given to the row, so that a screen reader offers it there. */
export const RowActionsContext = createContext<readonly RowAction[]>([]);

export function useRowActions(): ViewProps | undefined {
  const actions = useContext(RowActionsContext);
  if (actions.length === 0) return undefined;
  return {
    accessibilityActions: actions.map(({ label }) => ({ name: label, label })),
    onAccessibilityAction: ({ nativeEvent }: AccessibilityActionEvent) =>
      actions.find(({ label }) => label === nativeEvent.actionName)?.run(),
  };
}
