import type { MenuItem } from '@/controls/menu/menu-row';

interface MenuEntry {
  key: string;
  label: string;
  onPress: () => void;
}

/** What can be chosen in a menu and its submenus, in one list. */
export function flattenMenu(items: readonly MenuItem[], prefix = ''): MenuEntry[] {
  return items.flatMap(({ key, label: own, children, disabled, onPress }) => {
    const label = prefix + own;
    if (children) return flattenMenu(children, `${label}: `);
    return disabled || !onPress ? [] : [{ key, label, onPress }];
  });
}

/** Offers the entries of a menu to assistive technology, as actions of the thing that the menu belongs to. */
export const menuActions = (entries: readonly MenuEntry[]) => ({
  accessibilityActions: entries.map(({ key, label }) => ({ name: key, label })),
  onAccessibilityAction: ({ nativeEvent }: { nativeEvent: { actionName: string } }) =>
    entries.find(({ key }) => key === nativeEvent.actionName)?.onPress(),
});
