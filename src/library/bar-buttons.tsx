import { useConvex } from 'convex/react';

import { pickFiles, pickPhotos } from '@/attachments/pick-from-phone';
import { detent } from '@/foundation/haptics';
import { useStore } from '@/foundation/store';
import { useColors } from '@/foundation/theme/theme';
import { Button } from '@/kit/button';
import { Menu } from '@/kit/menu';
import { accessibilityLabel, buttonStyle, tint } from '@/kit/modifiers';
import { useSettingsNav } from '@/kit/pages/settings-nav';

import { useLibraryHost } from './host';
import { libraryLayout } from './layout-pref';
import { uploadPicked } from './uploads';

/** Switches to the layout that it names. */
export function LayoutButton() {
  const isGrid = useStore(libraryLayout) === 'grid';
  const change = () => {
    detent();
    libraryLayout.set(isGrid ? 'list' : 'grid');
  };
  return (
    <Button
      label={isGrid ? 'List' : 'Grid'}
      systemImage={isGrid ? 'list.bullet' : 'square.grid.2x2'}
      onPress={change}
      modifiers={[accessibilityLabel(isGrid ? 'Show as a list' : 'Show as a grid')]}
    />
  );
}

export function DoneButton() {
  const { primary } = useColors();
  const { close } = useSettingsNav();
  return <Button label="Done" onPress={close} modifiers={[buttonStyle('glassProminent'), tint(primary)]} />;
}

export function NewMenu() {
  const client = useConvex();
  const { newFolder } = useLibraryHost();
  return (
    <Menu label="New" systemImage="plus">
      <Button label="Upload photos" systemImage="photo" onPress={() => void uploadPicked(client, pickPhotos)} />
      <Button label="Upload files" systemImage="doc" onPress={() => void uploadPicked(client, pickFiles)} />
      <Button label="New folder" systemImage="folder.badge.plus" onPress={() => void newFolder()} />
    </Menu>
  );
}
