import IconFileFilled from '@tabler/icons-react-native/IconFileFilled';
import IconLayoutGrid from '@tabler/icons-react-native/IconLayoutGrid';
import IconList from '@tabler/icons-react-native/IconList';
import IconPhotoFilled from '@tabler/icons-react-native/IconPhotoFilled';
import { useConvex } from 'convex/react';
import { useState } from 'react';
import { Text } from 'react-native';

import { pickFiles, pickPhotos } from '@/attachments/pick-from-phone';
import type { MenuItem } from '@/controls/menu/menu-row';
import { MenuSheet } from '@/controls/menu/menu-sheet';
import { PressableScale } from '@/controls/pressable-scale';
import { detent } from '@/foundation/haptics';
import { Icon, type IconPair } from '@/foundation/icon';
import { useStore } from '@/foundation/store';
import { createThemedStyles } from '@/foundation/theme/theme';
import { size, spacing, typography } from '@/foundation/theme/tokens';
import { libraryLayout, type LibraryLayout } from '@/library/layout-pref';
import { uploadPicked } from '@/library/uploads';

const ADD_FILES = 'Add files';

/** Uploads files from the phone into a folder of the library. */
export function AddFilesButton({ folderId }: { folderId: string }) {
  const styles = useStyles();
  const client = useConvex();
  const [isOpen, setIsOpen] = useState(false);
  const items: MenuItem[] = [
    {
      key: 'photos',
      label: 'Upload photos',
      sf: 'photo',
      icon: IconPhotoFilled,
      onPress: () => void uploadPicked(client, pickPhotos, folderId),
    },
    {
      key: 'files',
      label: 'Upload files',
      sf: 'doc',
      icon: IconFileFilled,
      onPress: () => void uploadPicked(client, pickFiles, folderId),
    },
  ];
  return (
    <>
      <PressableScale accessibilityLabel={ADD_FILES} onPress={() => setIsOpen(true)} style={styles.pill}>
        <Text style={styles.label}>{ADD_FILES}</Text>
      </PressableScale>
      {isOpen && <MenuSheet title={ADD_FILES} items={items} onClose={() => setIsOpen(false)} />}
    </>
  );
}

const LAYOUTS: Record<LibraryLayout, { spoken: string; glyph: IconPair }> = {
  grid: { spoken: 'Show as a grid', glyph: { sf: 'square.grid.2x2', fallback: IconLayoutGrid } },
  list: { spoken: 'Show as a list', glyph: { sf: 'list.bullet', fallback: IconList } },
};

/** Switches the library and the files of all projects to the layout that it shows. */
export function LayoutButton() {
  const styles = useStyles();
  const next = useStore(libraryLayout) === 'grid' ? 'list' : 'grid';
  const { spoken, glyph } = LAYOUTS[next];
  const change = () => {
    detent();
    libraryLayout.set(next);
  };
  return (
    <PressableScale accessibilityLabel={spoken} onPress={change} style={styles.round}>
      <Icon {...glyph} size={18} ink="foreground" />
    </PressableScale>
  );
}

const useStyles = createThemedStyles((colors) => {
  const button = {
    height: size.controlSmall,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: size.controlSmall / 2,
    backgroundColor: colors.secondary,
  } as const;
  return {
    pill: { ...button, paddingHorizontal: spacing.xl },
    round: { ...button, width: size.controlSmall },
    label: { ...typography.label, color: colors.foreground },
  };
});
