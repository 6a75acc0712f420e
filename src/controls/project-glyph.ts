import IconFolderFilled from '@tabler/icons-react-native/IconFolderFilled';

import type { IconPair } from '@/foundation/icon';

/** Stands for a project wherever one is shown. */
export const PROJECT_GLYPH: IconPair = { sf: 'folder.fill', fallback: IconFolderFilled };
