/*
 * Builds the sheet actions that take a file out of the app. fileActions puts sharing first and
 * then whatever outOfApp picks: saving where the platform provides saveFile, the browser where it
 * doesn't.
 */
import IconDownload from '@tabler/icons-react-native/IconDownload';
import IconShare2 from '@tabler/icons-react-native/IconShare2';
import IconWorld from '@tabler/icons-react-native/IconWorld';

import { onePress } from '@/app-state/one-press';
import type { SheetAction } from '@/controls/sheet/native-sheet';
import { TRY_AGAIN } from '@/foundation/backend/errors';
import { openLink } from '@/foundation/open-link';
import { shareOrTell } from '@/foundation/share-or-tell';
import { tellFailure } from '@/foundation/tell-failure';
import { share } from '@/platform/share';
import { saveFile } from '@/platform/small-differences';

import type { ViewerFile } from './file-viewer';

export const inBrowser = (url: string): SheetAction => ({
  key: 'browser',
  label: 'Open in browser',
  sf: 'safari',
  fallback: IconWorld,
  onPress: () => openLink(url),
});

/** Takes a file out of the app: into a browser, or, where that is around the app already, into a file of its name. */
export function outOfApp({ url, name }: ViewerFile): SheetAction {
  const save = saveFile;
  if (!save) return inBrowser(url);
  const onPress = () => {
    // The url is part of the press's name, so two files that share a title still count as
    // different presses.
    const press = { name: `save ${url}`, says: 'Saving the file…' };
    // Nothing waits for this promise, so a failed save is caught here and told to the user.
    onePress(press, () => save({ url, name })).catch(() => tellFailure('Couldn’t save the file', TRY_AGAIN));
  };
  return { key: 'save', label: 'Save', sf: 'square.and.arrow.down', fallback: IconDownload, onPress };
}

/** What can be done with any file. */
export const fileActions = (file: ViewerFile): SheetAction[] => [
  { key: 'share', label: 'Share', sf: 'square.and.arrow.up', fallback: IconShare2, onPress: () => void shareFile(file) },
  outOfApp(file),
];

/**
 * Shares the link as the message, with the file's name as its title. The file's contents aren't
 * read.
 */
const shareFile = ({ name, url }: ViewerFile) =>
  shareOrTell(() => share({ message: url, title: name }), "Couldn't share the file");
