import IconHistory from '@tabler/icons-react-native/IconHistory';

import type { MenuItem } from '@/controls/menu/menu-row';
import type { SheetMenu } from '@/controls/sheet/native-sheet';
import type { Artifact } from '@/message/artifacts';

import { hasVersions, versionLabel, versionLine } from '../version-words';
import type { Versions } from './use-versions';

const notice = (key: string, label: string): MenuItem[] => [{ key, label, disabled: true }];

/** The versions to choose from, null while they are on their way. */
export function versionRows({ list, shown, show, showLatest }: Versions, now: number): MenuItem[] | null {
  if (!list) return null;
  if (list instanceof Error) return notice('failed', "Couldn't load the versions");
  if (list.length === 0) return notice('none', 'No earlier versions');
  const current = shown?.id ?? list[0]!.id;
  return list.map((version, index) => ({
    key: version.id,
    label: versionLabel(version.number),
    detail: versionLine(version, now),
    checked: version.id === current,
    onPress: index === 0 ? showLatest : () => show(version),
  }));
}

/** The menu in a sheet's header. A thing with a single version has none. */
export const versionsMenu = (artifact: Artifact, versions: Versions, now = Date.now()): SheetMenu | undefined =>
  hasVersions(artifact)
    ? {
        label: 'Versions',
        sf: 'clock.arrow.circlepath',
        fallback: IconHistory,
        items: versionRows(versions, now),
        onOpen: versions.ask,
      }
    : undefined;
