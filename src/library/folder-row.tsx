import { memo } from 'react';

import { useColors } from '@/foundation/theme/theme';
import { Button } from '@/kit/button';
import { Image } from '@/kit/image';
import { Menu } from '@/kit/menu';
import {
  accessibilityLabel,
  background,
  buttonStyle,
  font,
  foregroundStyle,
  frame,
  lineLimit,
  padding,
  shapes,
} from '@/kit/modifiers';
import { HStack, VStack } from '@/kit/stacks';
import { Text } from '@/kit/text';

import { FolderRule } from './folder-rule';
import { folderSymbol, PROJECT_LABEL, projectOf, type LibraryFolder } from './folder';
import { useLibraryHost } from './host';
import { GUTTER, ROW_GAP, ROW_PADDING, ROW_TILE } from './layout';

interface FolderRowProps {
  folder: LibraryFolder;
  /** No line follows. */
  last: boolean;
  onOpen: (folder: LibraryFolder) => void;
}

const MENU_SIDE = 36;
const ROW = [padding({ leading: GUTTER, trailing: 12, vertical: ROW_PADDING })];
const WIDE = frame({ maxWidth: Infinity, alignment: 'leading' });
const PLAIN = [buttonStyle('plain'), WIDE];
const TILE = frame({ width: ROW_TILE, height: ROW_TILE });
const TILE_SHAPE = shapes.roundedRectangle({ cornerRadius: 10, roundedCornerStyle: 'continuous' });
const SUBHEADLINE = font({ textStyle: 'subheadline' });
const MENU = frame({ width: MENU_SIDE, height: MENU_SIDE });

/** One line for a folder, with a menu of its own. */
export const FolderRow = memo(function FolderRow({ folder, last, onOpen }: FolderRowProps) {
  const colors = useColors();
  const isProject = projectOf(folder) !== null;
  const muted = foregroundStyle(colors.foregroundMuted);
  return (
    <VStack spacing={0} alignment="leading" modifiers={[WIDE]}>
      <HStack spacing={ROW_GAP} modifiers={ROW}>
        <Button onPress={() => onOpen(folder)} modifiers={PLAIN}>
          <HStack spacing={ROW_GAP} modifiers={[WIDE]}>
            <Image
              systemName={folderSymbol(folder)}
              size={20}
              color={isProject ? colors.foreground : colors.foregroundSoft}
              modifiers={[TILE, background(colors.sheetCard, TILE_SHAPE)]}
            />
            <VStack alignment="leading" spacing={2} modifiers={[WIDE]}>
              <Text modifiers={[foregroundStyle(colors.foreground), lineLimit(1)]}>{folder.name}</Text>
              {isProject && <Text modifiers={[SUBHEADLINE, muted, lineLimit(1)]}>{PROJECT_LABEL}</Text>}
            </VStack>
            <Image systemName="chevron.right" size={13} color={colors.foregroundMuted} />
          </HStack>
        </Button>
        <FolderMenu folder={folder} />
      </HStack>
      {!last && <FolderRule />}
    </VStack>
  );
});

function FolderMenu({ folder }: { folder: LibraryFolder }) {
  const { foregroundMuted } = useColors();
  const { actions, askName, openProject } = useLibraryHost();
  const project = projectOf(folder);
  const rename = () =>
    askName({
      title: project ? 'Rename project' : 'Rename folder',
      placeholder: project ? 'Project name' : 'Folder name',
      initialValue: folder.name,
      confirmLabel: 'Save',
      mustChange: true,
      maxLength: 80,
      onSubmit: (name) => actions.renameFolder(folder, name),
    });
  return (
    <Menu
      label={<Image systemName="ellipsis" size={17} color={foregroundMuted} modifiers={[MENU]} />}
      title={folder.name}
      modifiers={[accessibilityLabel(`More for ${folder.name}`)]}
    >
      {project && (
        <Button label="Open project" systemImage="arrow.up.right" onPress={() => openProject(project, { fromMenu: true })} />
      )}
      <Button label="Rename" systemImage="pencil" onPress={rename} />
      {!project && (
        <Button label="Delete folder" systemImage="trash" role="destructive" onPress={() => void actions.removeFolder(folder)} />
      )}
    </Menu>
  );
}
