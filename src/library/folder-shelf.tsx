import { tap } from '@/foundation/haptics';
import { useColors } from '@/foundation/theme/theme';
import { Button } from '@/kit/button';
import { Image } from '@/kit/image';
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
import { routeOf } from '@/kit/pages/routes';
import { Filler, Gap } from '@/kit/pages/store-canvas';
import { useOpenPage } from '@/kit/pages/use-open-page';
import { HStack, VStack } from '@/kit/stacks';
import { Text } from '@/kit/text';

import { folderSymbol, PROJECT_LABEL, projectOf, type LibraryFolder } from './folder';
import { FolderRow } from './folder-row';
import { useLibraryHost } from './host';
import { GRID_COLUMNS, GRID_GAP, GUTTER } from './layout';
import { LIBRARY_ROUTES } from './routes';

/** The person's folders, above the things of the library. */
export function FolderShelf({ layout }: { layout: 'grid' | 'list' }) {
  const { folders } = useLibraryHost();
  const openPage = useOpenPage();
  const open = ({ id }: LibraryFolder) => openPage(routeOf(LIBRARY_ROUTES.folder, id));
  if (folders.length === 0) return null;
  if (layout === 'grid') return <FolderGrid folders={folders} onOpen={open} />;
  return (
    <>
      {folders.map((folder, index) => (
        <FolderRow key={folder.id} folder={folder} last={index === folders.length - 1} onOpen={open} />
      ))}
      <Gap height={12} />
    </>
  );
}

interface FoldersProps {
  folders: readonly LibraryFolder[];
  onOpen: (folder: LibraryFolder) => void;
}

const WIDE = frame({ maxWidth: Infinity, alignment: 'leading' });
const GRID = [WIDE, padding({ horizontal: GUTTER, bottom: GRID_GAP + 6 })];

function FolderGrid({ folders, onOpen }: FoldersProps) {
  const rows = Array.from({ length: Math.ceil(folders.length / GRID_COLUMNS) }, (_, row) =>
    folders.slice(row * GRID_COLUMNS, (row + 1) * GRID_COLUMNS),
  );
  return (
    <VStack alignment="leading" spacing={GRID_GAP} modifiers={GRID}>
      {rows.map((row) => (
        <HStack key={row[0]?.id} spacing={GRID_GAP} modifiers={[WIDE]}>
          {row.map((folder) => (
            <FolderTile key={folder.id} folder={folder} onOpen={onOpen} />
          ))}
          {row.length < GRID_COLUMNS && <Filler />}
        </HStack>
      ))}
    </VStack>
  );
}

const TILE_SHAPE = shapes.roundedRectangle({ cornerRadius: 14, roundedCornerStyle: 'continuous' });
const TILE_ROOM = padding({ horizontal: 14, vertical: 13 });
const NAME = font({ textStyle: 'subheadline', weight: 'medium' });
const CAPTION = font({ textStyle: 'caption' });

function FolderTile({ folder, onOpen }: { folder: LibraryFolder; onOpen: (folder: LibraryFolder) => void }) {
  const colors = useColors();
  const isProject = projectOf(folder) !== null;
  const open = () => {
    tap();
    onOpen(folder);
  };
  return (
    <Button
      onPress={open}
      modifiers={[
        buttonStyle('plain'),
        WIDE,
        accessibilityLabel(`${isProject ? 'Open project folder' : 'Open folder'} ${folder.name}`),
      ]}
    >
      <HStack spacing={10} modifiers={[WIDE, TILE_ROOM, background(colors.sheetCard, TILE_SHAPE)]}>
        <Image
          systemName={folderSymbol(folder)}
          size={17}
          color={isProject ? colors.foreground : colors.foregroundSoft}
        />
        <Text modifiers={[NAME, foregroundStyle(colors.foreground), lineLimit(1), WIDE]}>{folder.name}</Text>
        {isProject && (
          <Text modifiers={[CAPTION, foregroundStyle(colors.foregroundMuted), lineLimit(1)]}>{PROJECT_LABEL}</Text>
        )}
      </HStack>
    </Button>
  );
}
