/*
 * Draws an icon button that opens a sheet of actions for one point of the conversation. The
 * sheet's rows are built anew on each render from the callbacks passed in, so a missing callback
 * simply leaves its row out.
 */
import IconArrowBackUp from '@tabler/icons-react-native/IconArrowBackUp';
import IconGitBranch from '@tabler/icons-react-native/IconGitBranch';
import { useState } from 'react';

import { IconButton } from '@/controls/icon-button';
import type { MenuItem } from '@/controls/menu/menu-row';
import { MenuSheet } from '@/controls/menu/menu-sheet';

const LABEL = 'Checkpoint';
const ICON = { sf: 'arrow.triangle.branch', fallback: IconGitBranch } as const;

interface Props {
  onBranch?: () => void;
  onRollback?: () => void;
}

/** What can be done from a reply as a point of the conversation. */
export function CheckpointMenu({ onBranch, onRollback }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  const items: MenuItem[] = [];
  if (onBranch) items.push({ key: 'branch', label: 'Branch off here', sf: ICON.sf, icon: IconGitBranch, onPress: onBranch });
  if (onRollback) {
    items.push({
      key: 'rollback',
      label: 'Roll back to here',
      sf: 'arrow.uturn.backward',
      icon: IconArrowBackUp,
      destructive: true,
      onPress: onRollback,
    });
  }
  // With neither callback the button goes too, as it would open an empty sheet. `useState` has to
  // stay above this return, since React needs the same hooks on every render.
  if (items.length === 0) return null;
  return (
    <>
      <IconButton icon={ICON} label={LABEL} haptic={false} onPress={() => setIsOpen(true)} />
      {isOpen && <MenuSheet title={LABEL} items={items} onClose={() => setIsOpen(false)} />}
    </>
  );
}
