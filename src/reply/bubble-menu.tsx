import IconCopy from '@tabler/icons-react-native/IconCopy';
import IconPencil from '@tabler/icons-react-native/IconPencil';
import IconShare2 from '@tabler/icons-react-native/IconShare2';
import { createContext, useState, type ReactNode } from 'react';
import { Pressable, StyleSheet, type AccessibilityActionEvent } from 'react-native';

import type { MenuItem } from '@/controls/menu/menu-row';
import { MenuSheet } from '@/controls/menu/menu-sheet';
import { hold } from '@/foundation/haptics';
import { onlyMenu } from '@/platform/menu-request';

interface BubbleActions {
  onCopy: () => void;
  onShare: () => void;
  /** Only for words that can still be changed. */
  onEdit?: () => void;
}

interface Props extends BubbleActions {
  /** Read out by assistive technology. */
  label: string;
  children: ReactNode;
}

/** Opens the menu of the bubble around. What can be pressed in a bubble has to ask for it when it is held. */
export const BubbleMenuContext = createContext<(() => void) | undefined>(undefined);

/** A bubble whose actions open with a long press. */
export function BubbleMenu({ label, children, ...actions }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  const open = () => {
    hold();
    setIsOpen(true);
  };
  return (
    <>
      <Pressable
        aria-label={label}
        accessibilityActions={bubbleActions(actions)}
        onAccessibilityAction={onBubbleAction(actions)}
        style={styles.target}
        {...onlyMenu(open)}
      >
        <BubbleMenuContext value={open}>{children}</BubbleMenuContext>
      </Pressable>
      {isOpen && <MenuSheet title="" items={itemsOf(actions)} onClose={() => setIsOpen(false)} />}
    </>
  );
}

const itemsOf = ({ onCopy, onEdit, onShare }: BubbleActions): MenuItem[] => [
  { key: 'copy', label: 'Copy', sf: 'doc.on.doc', icon: IconCopy, onPress: onCopy },
  ...(onEdit ? [{ key: 'edit', label: 'Edit', sf: 'pencil', icon: IconPencil, onPress: onEdit } as const] : []),
  { key: 'share', label: 'Share', sf: 'square.and.arrow.up', icon: IconShare2, onPress: onShare },
];

const bubbleActions = (actions: BubbleActions) => itemsOf(actions).map(({ key, label }) => ({ name: key, label }));

const onBubbleAction =
  (actions: BubbleActions) =>
  ({ nativeEvent }: AccessibilityActionEvent) =>
    itemsOf(actions).find(({ key }) => key === nativeEvent.actionName)?.onPress?.();

const styles = StyleSheet.create({ target: { alignSelf: 'flex-end', maxWidth: '100%' } });
