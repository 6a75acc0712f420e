/*
 * Draws the head of a project: a line with its glyph, name and menu button, and the description
 * beneath. The menu is built on each render from the project and the given dependencies, and
 * `onDeleted` is handed on to it. The line and the description share their sizes, which keeps them
 * aligned.
 */
import { Text, View } from 'react-native';

import { PROJECT_GLYPH } from '@/controls/project-glyph';
import { Icon } from '@/foundation/icon';
import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';
import type { Project } from '@/thread-data/projects';

import { buildFolderMenu } from '../folder-menu';
import type { MenuDeps } from '../menu-deps';
import { MENU_BUTTON, MenuButton } from '../row/menu-button';
import { ProjectDescription } from './project-description';

/**
 * With the gap this is also the indent of the description: 22 + 10 = 32, which is where the name
 * starts.
 */
const GLYPH = 22;
const GAP = 10;
/**
 * The button is 32 wide, so dots of 18 leave (32 - 18) / 2 = 7 on either side. The menu's negative
 * margin takes back the 7 on the right.
 */
const DOTS = 18;

interface Props {
  project: Project;
  deps: MenuDeps;
  /** The person has agreed to delete the project. */
  onDeleted: () => void;
}

/** The name of a project with its menu, and its description. */
export function ProjectHeader({ project, deps, onDeleted }: Props) {
  const styles = useStyles();
  const halo = useTextHalo();
  const { id, name, description } = project;
  return (
    <View style={styles.header}>
      <View style={styles.line}>
        <Icon {...PROJECT_GLYPH} size={GLYPH} weight="medium" ink="foreground" />
        <Text role="heading" numberOfLines={1} style={[styles.name, halo]}>
          {name}
        </Text>
        <View style={styles.menu}>
          <MenuButton items={buildFolderMenu(project, deps, onDeleted)} label={`More for ${name}`} title={name} size={DOTS} />
        </View>
      </View>
      <ProjectDescription projectId={id} description={description ?? ''} indent={GLYPH + GAP} />
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  header: { gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: GAP },
  // The dots end where those of the rows below do.
  menu: { marginRight: -(MENU_BUTTON - DOTS) / 2 },
  name: { flex: 1, fontSize: 24, lineHeight: 30, fontWeight: '600', letterSpacing: -0.3, color: colors.foreground },
}));
