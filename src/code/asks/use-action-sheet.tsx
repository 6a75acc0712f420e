import { useState, type ReactNode } from 'react';

import type { MenuItem } from '@/controls/menu/menu-row';
import { MenuSheet } from '@/controls/menu/menu-sheet';
import type { IconPair } from '@/foundation/icon';

interface Action extends IconPair {
  key: string;
  label: string;
  onPress?: () => void;
}

interface Sheet {
  title: string;
  about?: ReactNode;
  items: readonly Action[];
}

const toItem = ({ key, label, sf, fallback, onPress }: Action): MenuItem => ({ key, label, sf, icon: fallback, onPress });

/** A menu of further choices, for whoever draws `sheet`. Only what can be done is in it. */
export function useActionSheet(): { show: (sheet: Sheet) => void; sheet: ReactNode } {
  const [shown, setShown] = useState<Sheet | null>(null);
  return {
    show({ items, ...about }) {
      const open = items.filter(({ onPress }) => onPress);
      if (open.length > 0) setShown({ ...about, items: open });
    },
    sheet: shown && <MenuSheet {...shown} items={shown.items.map(toItem)} onClose={() => setShown(null)} />,
  };
}
